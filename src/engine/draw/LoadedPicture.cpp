#include "engine/draw/LoadedPicture.h"

#include "engine/scene/Node.h"

#include <SDL_image.h>

namespace {
constexpr int LargestSide = 4096;

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface Decode(std::string_view file)
{
    SDL_RWops* bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
    const Surface read { bytes ? IMG_Load_RW(bytes, 1) : nullptr, SDL_FreeSurface };
    const bool isUsable = read && read->w <= LargestSide && read->h <= LargestSide;
    Surface picture { isUsable ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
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
        const auto* start = static_cast<const std::uint8_t*>(picture->pixels) + row * picture->pitch;
        pixels.insert(pixels.end(), start, start + 4 * picture->w);
    }
    LoadedPicture& own = *node.GetOrAdd<LoadedPicture>();
    own.texture = std::make_unique<Texture>(picture->w, picture->h, std::move(pixels));
    const Vec2 size { static_cast<float>(picture->w), static_cast<float>(picture->h) };
    own.sprite = std::make_unique<Sprite>("", own.texture.get(),
        Sprite::Shape { .uv = { 0, 0, 1, 1 }, .size = size, .trimmed = { 0, 0, size.x, size.y } });
    return own.sprite.get();
}
