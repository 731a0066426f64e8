#include "engine/draw/Texture.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <algorithm>
#include <cstring>
#include <epoxy/gl.h>

namespace {
// Mesa's software renderer is twice as fast with blue first, which is also how the screen has it.
GLenum PixelFormat()
{
    static const GLenum format
        = epoxy_has_gl_extension("GL_EXT_texture_format_BGRA8888") ? GL_BGRA_EXT : GL_RGBA;
    return format;
}

void ToPixelFormat(std::span<std::uint8_t> rgba)
{
    if (PixelFormat() == GL_BGRA_EXT)
        for (std::size_t i = 0; i + 3 < rgba.size(); i += 4)
            std::swap(rgba[i], rgba[i + 2]);
}

unsigned changes = 0;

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
}

Texture::Texture(int width_, int height_, std::vector<std::uint8_t> rgba)
    : width(std::max(width_, 1))
    , height(std::max(height_, 1))
    , pixels(std::move(rgba))
{
    if (pixels.size() != ByteCount(width, height)) {
        Log::Error(
            "A texture of {} × {} pixels came with {} bytes; it stays empty", width_, height_, pixels.size());
        pixels.assign(ByteCount(width, height), 0);
    }
    solid = SolidMap(width, height, pixels);
    ++changes;
}

Texture::~Texture()
{
    if (handle && SDL_GL_GetCurrentContext())
        glDeleteTextures(1, &handle);
}

unsigned Texture::Changes()
{
    return changes;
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
    if (!pixels.empty()) {
        for (int row = 0; row < partHeight; ++row)
            std::memcpy(pixels.data() + ByteCount(width, y + row) + ByteCount(x, 1),
                rgba.data() + ByteCount(partWidth, row), ByteCount(partWidth, 1));
        return;
    }
    if (!handle || !SDL_GL_GetCurrentContext())
        return;
    std::vector<std::uint8_t> part(rgba.begin(), rgba.end());
    ToPixelFormat(part);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexSubImage2D(
        GL_TEXTURE_2D, 0, x, y, partWidth, partHeight, PixelFormat(), GL_UNSIGNED_BYTE, part.data());
    hasSmallCopy = false;
}

unsigned Texture::Handle()
{
    if (!pixels.empty())
        Upload();
    return handle;
}

void Texture::Upload()
{
    std::vector<std::uint8_t> uploading = std::exchange(pixels, {});
    if (width > LargestSize() || height > LargestSize())
        return Log::Error(
            "A texture of {} × {} pixels is too large for this device's {}", width, height, LargestSize());
    ToPixelFormat(uploading);
    const GLenum format = PixelFormat();
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format), width, height, 0, format, GL_UNSIGNED_BYTE,
        uploading.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    // Only a copy of half its size: in smaller ones, the pictures of an atlas would run into each other.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 1);
}

void Texture::PrepareSmallCopy()
{
    if (hasSmallCopy || !Handle())
        return;
    glBindTexture(GL_TEXTURE_2D, handle);
    glGenerateMipmap(GL_TEXTURE_2D);
    hasSmallCopy = true;
}
