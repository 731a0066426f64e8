/*
 * Draws a face from an id and returns it as a PNG. PortraitOf hashes the id, lets the first
 * characters of the hash choose the colours, asks At for each pixel and has SDL_image encode the
 * result in memory. At lays simple shapes over each other, and Paint softens their edges.
 */
#include "local_services/cloud/Portrait.h"

#include "local_services/cloud/Secrets.h"

#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <vector>

namespace {
constexpr int Side = 192;

using Colour = std::array<float, 3>;
constexpr Colour Ink { 74, 52, 46 };
constexpr Colour Grounds[] { { 129, 190, 206 }, { 244, 177, 131 }, { 168, 198, 134 }, { 205, 160, 204 } };
constexpr Colour Skins[] { { 252, 224, 196 }, { 233, 190, 150 }, { 186, 133, 98 }, { 132, 89, 66 } };

void Paint(Colour& pixel, const Colour& with, float depth) // inside where it is above 0
{
    // Blends over the width of one pixel, which is 2 / Side: depth 0 gives half the colour, 1/192
    // all of it and -1/192 none.
    const float share = std::clamp(depth * Side / 2 + 0.5f, 0.0f, 1.0f);
    for (std::size_t i = 0; i < pixel.size(); ++i)
        pixel[i] += (with[i] - pixel[i]) * share;
}

// The picture goes from -1 to 1 in both directions.
Colour At(float x, float y, const Colour& ground, const Colour& skin, const Colour& hair)
{
    Colour pixel = ground;
    // The order matters, as each shape covers those before it: hair, the face a little lower, then
    // the ink.
    Paint(pixel, hair, 0.68f - std::hypot(x, y + 0.08f));
    Paint(pixel, skin, 0.58f - std::hypot(x, y - 0.1f));
    // The absolute value mirrors one disc into two eyes, at x = -0.22 and 0.22.
    Paint(pixel, Ink, 0.07f - std::hypot(std::abs(x) - 0.22f, y));
    // The smaller depth keeps what lies in both shapes: a thin ring and the area below y = 0.22.
    // That leaves the ring's lower arc as a mouth.
    Paint(pixel, Ink, std::min(0.03f - std::abs(std::hypot(x, y - 0.12f) - 0.26f), y - 0.22f));
    return pixel;
}
}

std::string PortraitOf(const std::string& id)
{
    const std::string looks = Secrets::HashOf(id);
    // Takes a character's code modulo 4: '7' is 55, which gives 3, the last colour of a list.
    const auto ofLooks = [&](std::size_t place) { return static_cast<std::size_t>(looks[place]) % 4; };
    const Colour &ground = Grounds[ofLooks(0)], &skin = Skins[ofLooks(1)];
    const Colour hair { 50.0f + 45 * static_cast<float>(ofLooks(2)), 62, 48 };
    std::vector<std::uint8_t> pixels;
    for (int row = 0; row < Side; ++row)
        for (int column = 0; column < Side; ++column)
            for (const float part : At(static_cast<float>(2 * column) / Side - 1,
                     static_cast<float>(2 * row) / Side - 1, ground, skin, hair))
                pixels.push_back(static_cast<std::uint8_t>(part));

    // The surface uses the pixels in place, so they must outlive it and must not grow from here
    // on.
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface {
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), Side, Side, 24, 3 * Side, SDL_PIXELFORMAT_RGB24),
        SDL_FreeSurface
    };
    // The stream can't grow, so the file gets twice the size of the raw pixels and is cut to its
    // real length afterwards.
    std::string file(2 * pixels.size(), '\0');
    SDL_RWops* out = SDL_RWFromMem(file.data(), static_cast<int>(file.size()));
    // The 0 leaves the stream open, since its position is still needed to tell how much was
    // written.
    IMG_SavePNG_RW(surface.get(), out, 0);
    file.resize(static_cast<std::size_t>(SDL_RWtell(out)));
    SDL_RWclose(out);
    return file;
}
