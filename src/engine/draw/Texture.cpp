/*
 * Brings pixels into the form that the graphics card takes and sends them there. Pictures given as
 * RGBA are turned to blue first and wait in memory until UploadPixels sends them; packed ones come
 * piece by piece through UploadNextRows. Both end in Send, which fills the bound texture and its
 * half-size copy together. Write changes the waiting pixels if there are any, and otherwise the
 * storage on the card.
 */
#include "engine/draw/Texture.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <algorithm>
#include <cstring>
#include <epoxy/gl.h>
#include <memory>

namespace {
constexpr int RowsTogether = 64; // of an empty one: they stay in the processor's cache

// Mesa's software renderer is twice as fast with blue first, which is also how the screen has it.
GLenum PixelFormat()
{
    // Asked once and then kept, so the first call needs a current GL context.
    static const GLenum format
        = epoxy_has_gl_extension("GL_EXT_texture_format_BGRA8888") ? GL_BGRA_EXT : GL_RGBA;
    return format;
}

int LargestSize()
{
    static const int largest = [] {
        int size = 0;
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
        return size;
    }();
    return largest;
}

std::size_t ByteCount(int width, int height)
{
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
}

void SwapRedAndBlue(std::span<std::uint8_t> pixels)
{
    for (std::size_t i = 0; i < pixels.size(); i += 4)
        std::swap(pixels[i], pixels[i + 2]);
}

// Of two colours, all channels at once.
std::uint32_t Mean(std::uint32_t a, std::uint32_t b)
{
    // The bits both have, plus half of those that differ. The mask drops bits that the shift
    // pushes into the channel below. For 6 and 3: 2 + (5 >> 1) = 4, the mean rounded down.
    return (a & b) + ((a ^ b) >> 1 & 0x7f7f7f7fu);
}

std::uint32_t ColorAt(const std::uint8_t* pixel)
{
    std::uint32_t color;
    // Copied, because a byte pointer need not be aligned for a 32-bit read.
    std::memcpy(&color, pixel, sizeof color);
    return color;
}

// Makes one row of two.
void Halve(const std::uint8_t* upper, const std::uint8_t* lower, std::uint32_t* to, std::size_t count)
{
    // Eight bytes are two pixels, so each result is the mean of a block of 2 × 2.
    for (std::size_t i = 0; i < count; ++i, upper += 8, lower += 8)
        to[i] = Mean(Mean(ColorAt(upper), ColorAt(lower)), Mean(ColorAt(upper + 4), ColorAt(lower + 4)));
}

// Puts rows into the bound texture, and their half size into its small copy. Blue comes before red.
void Send(int x, int y, int width, int height, std::span<const std::uint8_t> rows)
{
    // Static, so that its memory is used again by the next call.
    static std::vector<std::uint8_t> swapped;
    const GLenum format = PixelFormat();
    if (format == GL_RGBA) {
        // The rows belong to the caller and are const, so the swap back to red first happens in a
        // copy.
        swapped.assign(rows.begin(), rows.end());
        SwapRedAndBlue(swapped);
        rows = swapped;
    }
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, format, GL_UNSIGNED_BYTE, rows.data());

    // An odd last column or row is left out of the small copy: 5 × 3 pixels give 2 × 1. A part one
    // pixel wide or high gives nothing.
    const std::size_t halfWidth = static_cast<std::size_t>(width) / 2,
                      halfHeight = static_cast<std::size_t>(height) / 2;
    if (halfWidth == 0 || halfHeight == 0)
        return;
    const auto half = std::make_unique_for_overwrite<std::uint32_t[]>(halfWidth * halfHeight);
    for (std::size_t row = 0; row < halfHeight; ++row) {
        const std::uint8_t* upper = rows.data() + ByteCount(width, 2) * row;
        Halve(upper, upper + ByteCount(width, 1), &half[halfWidth * row], halfWidth);
    }
    // The copy has half the coordinates as well: a part at 6, 4 goes to 3, 2.
    glTexSubImage2D(GL_TEXTURE_2D, 1, x / 2, y / 2, static_cast<int>(halfWidth), static_cast<int>(halfHeight),
        format, GL_UNSIGNED_BYTE, half.get());
}
}

Texture::Texture(int width_, int height_)
    : width(std::max(width_, 1))
    , height(std::max(height_, 1))
{
    ++changes;
}

Texture::Texture(int width_, int height_, std::vector<std::uint8_t> rgba)
    : Texture(width_, height_)
{
    // Compared with the size after it was raised to at least 1 × 1. On a mismatch pixels stays
    // empty, and UploadPixels will send transparent rows instead.
    if (rgba.size() != ByteCount(width, height)) {
        Log::Error(
            "A texture of {} × {} pixels came with {} bytes; it stays empty", width_, height_, rgba.size());
        return;
    }
    pixels = std::move(rgba);
    SwapRedAndBlue(pixels);
    solid = SolidMap(width, height);
    solid.AddRows(pixels);
}

Texture& Texture::White()
{
    constexpr int Size = 4;
    // Never deleted, so no destructor touches the card while the program ends. With every byte at
    // 255, the order of the channels makes no difference.
    static auto* white = new Texture(Size, Size, std::vector<std::uint8_t>(ByteCount(Size, Size), 255));
    return *white;
}

void Texture::Write(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> rgba)
{
    if (x < 0 || y < 0 || partWidth < 0 || partHeight < 0 || x + partWidth > width || y + partHeight > height
        || rgba.size() != ByteCount(partWidth, partHeight))
        return Log::Error("{} × {} pixels at {}, {} do not fit into a texture of {} × {}", partWidth,
            partHeight, x, y, width, height);
    // What was solid may be so no longer, so the whole map is dropped.
    solid = {};
    ++changes;
    std::vector<std::uint8_t> part(rgba.begin(), rgba.end());
    SwapRedAndBlue(part);
    const bool hasCard = SDL_GL_GetCurrentContext();
    // Without a context the part has to wait in memory, and the pixels around it start as zeros.
    if (!place.storage && !hasCard && pixels.empty())
        pixels.resize(ByteCount(width, height));
    // Pixels that still wait take the part even when there is a context, since UploadPixels will
    // send them all later.
    if (!pixels.empty()) {
        for (int row = 0; row < partHeight; ++row)
            std::memcpy(pixels.data() + ByteCount(width, y + row) + ByteCount(x, 1),
                part.data() + ByteCount(partWidth, row), ByteCount(partWidth, 1));
        return;
    }
    // Show makes the storage and fills it first; done after Send, that would wipe out the part. It
    // also counts as a use in the present picture.
    if (!hasCard || !Show().storage)
        return;
    glBindTexture(GL_TEXTURE_2D, place.storage);
    Send(x, y, partWidth, partHeight, part);
}

unsigned Texture::MakeStorage(int width, int height)
{
    // The answer 0 is no GL texture, and callers take it as having no storage.
    if (width > LargestSize() || height > LargestSize()) {
        Log::Error(
            "A texture of {} × {} pixels is too large for this device's {}", width, height, LargestSize());
        return 0;
    }
    unsigned storage = 0;
    glGenTextures(1, &storage);
    glBindTexture(GL_TEXTURE_2D, storage);
    // Only a copy of half its size: in smaller ones, pictures beside each other would run together.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1);
    const GLenum format = PixelFormat();
    // Both levels get memory but no defined content, so callers have to fill them. The lower limit
    // matters for a side of 1, which would halve to 0.
    for (int level : { 0, 1 })
        glTexImage2D(GL_TEXTURE_2D, level, static_cast<GLint>(format), std::max(1, width >> level),
            std::max(1, height >> level), 0, format, GL_UNSIGNED_BYTE, nullptr);
    return storage;
}

void Texture::UploadPixels()
{
    glBindTexture(GL_TEXTURE_2D, place.storage);
    // Taken out of the member, so the memory is freed on return and later writes go straight to
    // the card.
    const std::vector<std::uint8_t> uploading = std::exchange(pixels, {});
    if (!uploading.empty())
        return Send(0, 0, width, height, uploading);
    // Zeros are sent in bands: a height of 150 takes 64, 64 and 22 rows.
    const std::vector<std::uint8_t> empty(ByteCount(width, RowsTogether));
    for (int row = 0; row < height; row += RowsTogether)
        Send(0, row, width, std::min(RowsTogether, height - row), empty);
}

void Texture::UploadNextRows()
{
    const std::span<const std::uint8_t> next = packed.Next();
    // With a width of 100, a row has 400 bytes, so 1600 bytes are 4 rows.
    const int rows = static_cast<int>(next.size() / ByteCount(width, 1));
    glBindTexture(GL_TEXTURE_2D, place.storage);
    // UploadRows calls this only before the end of the packed data, so getting no row means
    // damage. The rest is filled with transparent pixels, which also covers what another texture
    // may have left in a shared sheet.
    if (rows == 0) {
        Log::Error("A texture of {} × {} pixels is damaged", width, height);
        const int missing = height - nextRow;
        Send(spot.x, spot.y + nextRow, width, missing, std::vector<std::uint8_t>(ByteCount(width, missing)));
        return packed.Skip();
    }
    // LeaveCard sets nextRow back to 0, so a texture that returns builds its map anew instead of
    // adding to the old one.
    if (nextRow == 0)
        solid = SolidMap(width, height);
    solid.AddRows(next);
    Send(spot.x, spot.y + nextRow, width, rows, next);
    nextRow += rows;
}
