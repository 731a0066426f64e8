#include "engine/draw/Texture.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <algorithm>
#include <cstring>
#include <epoxy/gl.h>

namespace {
constexpr int RowsTogether = 64; // converted at once: they stay in the processor's cache

// Mesa's software renderer is twice as fast with blue first, which is also how the screen has it.
GLenum PixelFormat()
{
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

std::uint32_t SwapRedAndBlue(std::uint32_t color)
{
    return (color & 0xff00ff00u) | (color & 0xffu) << 16 | (color >> 16 & 0xffu);
}

void Copy(const std::uint8_t* rgba, std::uint32_t* to, std::size_t count, bool swapsRedAndBlue)
{
    if (!swapsRedAndBlue) {
        std::memcpy(to, rgba, count * sizeof *to);
        return;
    }
    for (std::size_t i = 0; i < count; ++i) {
        std::uint32_t color;
        std::memcpy(&color, rgba + i * sizeof color, sizeof color);
        to[i] = SwapRedAndBlue(color);
    }
}

// Of four colours at once, two channels a step.
std::uint32_t Mean(std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d)
{
    constexpr std::uint32_t Even = 0x00ff00ffu, Half = 0x00020002u;
    const std::uint32_t even = (a & Even) + (b & Even) + (c & Even) + (d & Even) + Half;
    const std::uint32_t odd = (a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Half;
    return (even >> 2 & Even) | (odd >> 2 & Even) << 8;
}

// Puts rows into the bound texture, and their half size into its small copy.
void Send(int x, int y, int width, int height, const std::uint8_t* rgba)
{
    static std::vector<std::uint32_t> colors, half;
    const GLenum format = PixelFormat();
    const auto columns = static_cast<std::size_t>(width);
    colors.resize(std::max(colors.size(), columns * RowsTogether)); // never smaller, as growing fills them
    half.resize(colors.size() / 4);
    for (int row = 0; row < height; row += RowsTogether) {
        const int rows = std::min(RowsTogether, height - row);
        Copy(rgba + ByteCount(width, row), colors.data(), columns * static_cast<std::size_t>(rows),
            format == GL_BGRA_EXT);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y + row, width, rows, format, GL_UNSIGNED_BYTE, colors.data());

        const std::size_t halfWidth = columns / 2, halfRows = static_cast<std::size_t>(rows) / 2;
        if (halfWidth == 0 || halfRows == 0)
            continue;
        for (std::size_t i = 0; i < halfRows; ++i) {
            const std::uint32_t *upper = colors.data() + 2 * i * columns, *lower = upper + columns;
            std::uint32_t* to = half.data() + i * halfWidth;
            for (std::size_t j = 0; j < halfWidth; ++j)
                to[j] = Mean(upper[2 * j], upper[2 * j + 1], lower[2 * j], lower[2 * j + 1]);
        }
        glTexSubImage2D(GL_TEXTURE_2D, 1, x / 2, (y + row) / 2, static_cast<int>(halfWidth),
            static_cast<int>(halfRows), format, GL_UNSIGNED_BYTE, half.data());
    }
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
    if (rgba.size() != ByteCount(width, height)) {
        Log::Error(
            "A texture of {} × {} pixels came with {} bytes; it stays empty", width_, height_, rgba.size());
        return;
    }
    pixels = std::move(rgba);
    solid = SolidMap(width, height);
    solid.AddRows(pixels);
}

Texture& Texture::White()
{
    constexpr int Size = 4;
    static auto* white = new Texture(Size, Size, std::vector<std::uint8_t>(ByteCount(Size, Size), 255));
    return *white;
}

void Texture::Write(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> rgba)
{
    if (x < 0 || y < 0 || partWidth < 0 || partHeight < 0 || x + partWidth > width || y + partHeight > height
        || rgba.size() != ByteCount(partWidth, partHeight))
        return Log::Error("{} × {} pixels at {}, {} do not fit into a texture of {} × {}", partWidth,
            partHeight, x, y, width, height);
    solid = {};
    ++changes;
    const bool hasCard = SDL_GL_GetCurrentContext();
    if (!place.storage && !hasCard && pixels.empty())
        pixels.resize(ByteCount(width, height));
    if (!pixels.empty()) {
        for (int row = 0; row < partHeight; ++row)
            std::memcpy(pixels.data() + ByteCount(width, y + row) + ByteCount(x, 1),
                rgba.data() + ByteCount(partWidth, row), ByteCount(partWidth, 1));
        return;
    }
    if (!hasCard || !Show().storage)
        return;
    glBindTexture(GL_TEXTURE_2D, place.storage);
    Send(x, y, partWidth, partHeight, rgba.data());
}

unsigned Texture::MakeStorage(int width, int height)
{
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
    for (int level : { 0, 1 })
        glTexImage2D(GL_TEXTURE_2D, level, static_cast<GLint>(format), std::max(1, width >> level),
            std::max(1, height >> level), 0, format, GL_UNSIGNED_BYTE, nullptr);
    return storage;
}

void Texture::UploadPixels()
{
    std::vector<std::uint8_t> uploading = std::exchange(pixels, {});
    if (uploading.empty())
        uploading.resize(ByteCount(width, RowsTogether));
    const int rows = static_cast<int>(uploading.size() / ByteCount(width, 1));
    glBindTexture(GL_TEXTURE_2D, place.storage);
    for (int row = 0; row < height; row += rows)
        Send(0, row, width, std::min(rows, height - row), uploading.data());
}

void Texture::UploadNextRows()
{
    const std::span<const std::uint8_t> rgba = packed.Next();
    const int rows = static_cast<int>(rgba.size() / ByteCount(width, 1));
    glBindTexture(GL_TEXTURE_2D, place.storage);
    if (rows == 0) {
        Log::Error("A texture of {} × {} pixels is damaged", width, height);
        const int missing = height - nextRow;
        Send(spot.x, spot.y + nextRow, width, missing,
            std::vector<std::uint8_t>(ByteCount(width, missing)).data());
        return packed.Skip();
    }
    if (nextRow == 0)
        solid = SolidMap(width, height);
    solid.AddRows(rgba);
    Send(spot.x, spot.y + nextRow, width, rows, rgba.data());
    nextRow += rows;
}
