/*
 * Reads drawn pixels back from OpenGL, and scales or saves them through SDL. Surfaces here only
 * borrow a Snapshot's pixels, so the Snapshot must outlive them.
 */
#include "engine/draw/Snapshot.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <SDL_image.h>
#include <algorithm>
#include <epoxy/gl.h>
#include <memory>

namespace {
struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

// A view of these pixels, without a copy.
Surface AsSurface(const Snapshot& picture)
{
    // SDL wants a writable pointer, but does not free pixels that it was given.
    return Surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<unsigned char*>(picture.rgba.data()),
        picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32));
}

Snapshot MakeEmpty(int width, int height)
{
    return { width, height, std::vector<unsigned char>(static_cast<std::size_t>(width * height) * 4) };
}
}

Snapshot Snapshot::Read(int x, int y, int width, int height)
{
    Snapshot read = MakeEmpty(width, height);
    // Four bytes a pixel fit OpenGL's default row alignment, so there are no gaps between rows.
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, read.rgba.data());
    // OpenGL begins at the bottom.
    const auto rowSize = static_cast<std::ptrdiff_t>(width) * 4;
    // Swaps rows from both ends inwards; with five rows, the third stays where it is.
    for (auto top = read.rgba.begin(), bottom = read.rgba.end() - rowSize; top < bottom;
         top += rowSize, bottom -= rowSize)
        std::swap_ranges(top, top + rowSize, bottom);
    return read;
}

Snapshot Snapshot::ScaledTo(int newWidth, int newHeight) &&
{
    // Hands over the pixels without a copy, which is why this needs a temporary or moved Snapshot.
    if (newWidth == width && newHeight == height)
        return std::move(*this);
    Snapshot scaled = MakeEmpty(newWidth, newHeight);
    SDL_SoftStretchLinear(AsSurface(*this).get(), nullptr, AsSurface(scaled).get(), nullptr);
    return scaled;
}

bool Snapshot::Save(const std::string& pngFile) const
{
    if (IMG_SavePNG(AsSurface(*this).get(), pngFile.c_str()) == 0)
        return true;
    Log::Error("{} can't be written: {}", pngFile, IMG_GetError());
    return false;
}
