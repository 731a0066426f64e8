#pragma once

#include "engine/core/Object.h"
#include "engine/draw/SolidMap.h"

#include <cstdint>
#include <span>
#include <vector>

// Pixels on the graphics card: an atlas page or a single picture. Colours are premultiplied.
class Texture final : public Object {
public:
    // Rows from the top. Kept in memory until the first frame that draws it, so that it can be made without a
    // window.
    Texture(int width, int height, std::vector<std::uint8_t> rgba);
    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    // Replaces a part, for pages that grow, such as a font's. x and y count from the top left.
    void Write(int x, int y, int partWidth, int partHeight, std::span<const std::uint8_t> rgba);
    unsigned Handle(); // the GL name; uploads what is new
    // Makes the copy of half its size that it needs to be drawn much smaller than it is.
    void PrepareSmallCopy();

    // Part of a rectangle of it that hides all behind it, both in pixels from the top left.
    Rect SolidPart(const Rect& part) const { return solid.Within(part); }

    // Grows with every new texture and every write to one.
    static unsigned Changes();

    // A plain white one, for areas of one colour.
    static Texture& White();

private:
    void Upload();

    int width, height;
    std::vector<std::uint8_t> pixels; // not uploaded yet
    SolidMap solid;
    unsigned handle = 0;
    bool hasSmallCopy = false;
};
