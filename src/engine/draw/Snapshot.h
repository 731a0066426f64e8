#pragma once

#include <string>
#include <vector>

// Pixels that were drawn, as 8-bit RGBA rows from the top.
struct Snapshot {
    int width = 0, height = 0;
    std::vector<unsigned char> rgba;

    // What OpenGL has drawn last, from this lower left corner on.
    static Snapshot Read(int x, int y, int width, int height);
    Snapshot ScaledTo(int newWidth, int newHeight) &&;
    bool Save(const std::string& pngFile) const; // false, with a logged line, when it can't be written
};
