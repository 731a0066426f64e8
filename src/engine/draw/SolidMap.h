#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <span>
#include <vector>

// Knows where a texture hides all that lies behind it, in blocks of pixels. Drawing those parts without
// blending costs half, and nothing at all for what is hidden.
class SolidMap {
public:
    SolidMap() = default;
    SolidMap(int width, int height);
    // Looks at the next rows, as many as fill whole blocks. Those to come count as clear.
    void AddRows(std::span<const std::uint8_t> rows);

    // A part of this rectangle, in pixels from the top left, that is solid everywhere. Empty when none is
    // found around its middle.
    Rect Within(const Rect& pixels) const;

private:
    struct Blocks {
        int left, top, right, bottom;
    };
    bool AreSolid(const Blocks& blocks) const;

    int width = 0, height = 0;
    int columns = 0;
    int nextBlock = 0; // the first row of blocks that has not been looked at
    std::vector<std::int32_t> sums; // how many solid blocks lie above and left of each corner
};
