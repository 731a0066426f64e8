/*
 * Turns the bytes of a picture file into a sprite that a node's component owns together with its
 * texture. The larger side is read from the header first, and only PNG, JPEG and WebP of up to
 * 4096 pixels a side go on to SDL_image. The result becomes RGBA with its alpha multiplied in.
 * When no picture comes out, On returns null before it touches the node.
 */
#include "engine/draw/LoadedPicture.h"

#include "engine/scene/Node.h"

#include <SDL_image.h>
#include <algorithm>

namespace {
constexpr std::uint32_t LargestSide = 4096;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// --- What the file says of its size ---

// 0 beyond the file's end.
std::uint32_t BigEndian(std::string_view file, std::size_t place, int bytes)
{
    std::uint32_t number = 0;
    for (int i = 0; i < bytes; ++i, ++place)
        number = number << 8 | (place < file.size() ? static_cast<std::uint8_t>(file[place]) : 0);
    return number;
}
std::uint32_t LittleEndian(std::string_view file, std::size_t place, int bytes)
{
    // The swap leaves the bytes at the upper end, and the shift brings them down: 34 12 is read as
    // 0x3412, swapped to 0x12340000 and shifted to 0x1234. `bytes` must be from 1 to 4.
    return SDL_Swap32(BigEndian(file, place, bytes)) >> (32 - 8 * bytes);
}

// It consists of parts with a kind and a length, one of which tells the size. What readers would take in different
// ways is refused.
std::uint32_t SideOfJpeg(std::string_view file)
{
    constexpr std::string_view OfSize = "\xC0\xC1\xC2\xC3\xC5\xC6\xC7\xC9\xCA\xCB\xCD\xCE\xCF";
    // A length counts its own two bytes but not the two before it: a part at 2 with a length of 16
    // is followed by one at 20. Even a length of 0 moves on by 2, so the loop ends.
    for (std::size_t part = 2; part + 9 < file.size() && file[part] == '\xFF';
         part += 2 + BigEndian(file, part + 2, 2)) {
        if (OfSize.find(file[part + 1]) != OfSize.npos)
            return std::max(BigEndian(file, part + 5, 2), BigEndian(file, part + 7, 2));
        const std::uint32_t kind = BigEndian(file, part + 1, 1);
        const bool hasLength = kind >= 0xC0 && kind != 0xFF && (kind < 0xD0 || kind > 0xD9);
        if (!hasLength)
            return 0;
    }
    return 0;
}

std::uint32_t SideOfWebP(std::string_view file)
{
    constexpr std::uint32_t Side = 0x3FFF;
    const std::string_view kind = file.substr(12, 4);
    // VP8X and VP8L store each side less one: the bytes FF 03 00 are 1023 and mean 1024. The
    // caller has made sure that the file is long enough for `substr`.
    if (kind == "VP8X")
        return std::max(LittleEndian(file, 24, 3), LittleEndian(file, 27, 3)) + 1;
    if (kind == "VP8L")
        return std::max(LittleEndian(file, 21, 4) & Side, LittleEndian(file, 21, 4) >> 14 & Side) + 1;
    return std::max(LittleEndian(file, 26, 2) & Side, LittleEndian(file, 28, 2) & Side);
}

// Its larger side; 0 for anything else than the kinds that are known.
std::uint32_t SideOf(std::string_view file)
{
    if (file.starts_with("\x89PNG"))
        return std::max(BigEndian(file, 16, 4), BigEndian(file, 20, 4));
    if (file.starts_with("\xFF\xD8"))
        return SideOfJpeg(file);
    return file.starts_with("RIFF") && file.size() > 30 ? SideOfWebP(file) : 0;
}

// A small file can unfold to gigabytes, so its size is looked at first.
Surface Decode(std::string_view file)
{
    const std::uint32_t side = SideOf(file);
    const bool isUsable = side > 0 && side <= LargestSide;
    SDL_RWops* bytes = isUsable ? SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())) : nullptr;
    // The 1 makes SDL_image close the stream, also when it fails. The stream only borrows the
    // file's bytes.
    const Surface read { bytes ? IMG_Load_RW(bytes, 1) : nullptr, SDL_FreeSurface };
    Surface picture { read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
        SDL_FreeSurface };
    if (picture)
        SDL_PremultiplyAlpha(picture->w, picture->h, picture->format->format, picture->pixels, picture->pitch,
            picture->format->format, picture->pixels, picture->pitch);
    return picture;
}
}

Sprite* LoadedPicture::On(Node& node, std::string_view file)
{
    const Surface picture = Decode(file);
    if (!picture)
        return nullptr;
    std::vector<std::uint8_t> pixels;
    for (int row = 0; row < picture->h; ++row) {
        // Row by row, since `pitch` can be more than the 4 bytes for each pixel of the width.
        const auto* start = static_cast<const std::uint8_t*>(picture->pixels) + row * picture->pitch;
        pixels.insert(pixels.end(), start, start + 4 * picture->w);
    }
    LoadedPicture& own = *node.GetOrAdd<LoadedPicture>();
    // A second picture on the same node replaces texture and sprite, so the pointer from an
    // earlier call is no longer valid then.
    own.texture = std::make_unique<Texture>(picture->w, picture->h, std::move(pixels));
    const Vec2 size { static_cast<float>(picture->w), static_cast<float>(picture->h) };
    own.sprite = std::make_unique<Sprite>("", own.texture.get(),
        Sprite::Shape { .uv = { 0, 0, 1, 1 }, .size = size, .trimmed = { 0, 0, size.x, size.y } });
    return own.sprite.get();
}
