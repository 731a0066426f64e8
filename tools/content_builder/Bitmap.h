#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Premultiplied RGBA, rows from the top.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    Bitmap() = default;
    Bitmap(int width, int height)
        : width(width)
        , height(height)
        , pixels(std::size_t(width) * std::size_t(height) * 4)
    {
    }
    std::uint8_t* At(int x, int y)
    {
        return &pixels[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * 4];
    }
    const std::uint8_t* At(int x, int y) const { return const_cast<Bitmap*>(this)->At(x, y); }

    static Bitmap FromSvg(const std::string& svg, int width, int height); // throws when it is no SVG
    void SavePng(const std::string& file) const;
    Bitmap HalfSize() const;
    Bitmap Without(int margin) const;
    void Draw(const Bitmap& picture, int x, int y); // all of it must lie inside
};
