/*
 * Finds opaque rectangles in a texture with a table of sums. AddRows marks a block of 8 × 8 pixels
 * as solid when all its alphas are 255, and adds it to the count for its lower right corner.
 * Within rounds a rectangle inwards to whole blocks and shrinks it until AreSolid agrees, which
 * takes four look-ups whatever the size.
 */
#include "engine/draw/SolidMap.h"

#include <algorithm>
#include <cstring>

namespace {
constexpr int BlockSize = 8;
constexpr int MostSteps = 10; // inwards, past round corners and edges

int BlocksIn(int pixels)
{
    // Rounds up, so 20 pixels make three blocks, the last one narrower.
    return (pixels + BlockSize - 1) / BlockSize;
}
}

// One more column and row than there are blocks: they stay zero, so the first blocks need no
// special case.
SolidMap::SolidMap(int width_, int height_)
    : width(width_)
    , height(height_)
    , columns(BlocksIn(width) + 1)
    , sums(static_cast<std::size_t>(columns * (BlocksIn(height) + 1)))
{
}

void SolidMap::AddRows(std::span<const std::uint8_t> rows)
{
    const auto rowSize = static_cast<std::size_t>(width) * 4;
    // Of each column of a block, its pixels ANDed. Beyond the edge, all is solid.
    std::vector<std::uint32_t> together(static_cast<std::size_t>(columns - 1) * BlockSize, ~0u);
    for (; !rows.empty() && nextBlock < BlocksIn(height); ++nextBlock) {
        // A call must bring whole blocks, except at the end of the picture, as a short block is
        // counted as finished.
        const auto block = rows.first(std::min(rows.size(), rowSize * BlockSize));
        rows = rows.subspan(block.size());
        const std::size_t lastRow = block.size() / rowSize - 1;
        for (std::size_t x = 0; x < static_cast<std::size_t>(width); ++x) {
            std::uint32_t pixels = ~0u;
            for (std::size_t row = 0; row < BlockSize; ++row) {
                std::uint32_t pixel;
                // A short last block repeats its last row, which changes nothing in the AND.
                std::memcpy(&pixel, &block[std::min(row, lastRow) * rowSize + x * 4], sizeof pixel);
                pixels &= pixel;
            }
            together[x] = pixels;
        }
        int inRow = 0;
        for (int column = 0; column < columns - 1; ++column) {
            std::uint32_t pixels = ~0u;
            for (std::size_t x = 0; x < BlockSize; ++x)
                pixels &= together[static_cast<std::size_t>(column) * BlockSize + x];
            // Alpha is the top byte on a little-endian processor. It is 255 after the AND only if
            // it was in every pixel.
            inRow += pixels >> 24 == 255;
            const auto corner = static_cast<std::size_t>((nextBlock + 1) * columns + column + 1);
            sums[corner] = sums[corner - static_cast<std::size_t>(columns)] + inRow;
        }
    }
}

bool SolidMap::AreSolid(const Blocks& blocks) const
{
    auto sum = [this](int column, int row) { return sums[static_cast<std::size_t>(row * columns + column)]; };
    // The part above and left of the rectangle is subtracted twice, so it is added once. Rows not
    // yet added have sums of zero, which can't reach the area of a rectangle that isn't empty.
    return sum(blocks.right, blocks.bottom) - sum(blocks.left, blocks.bottom) - sum(blocks.right, blocks.top)
        + sum(blocks.left, blocks.top)
        == (blocks.right - blocks.left) * (blocks.bottom - blocks.top);
}

Rect SolidMap::Within(const Rect& pixels) const
{
    if (sums.empty())
        return {};
    // The last blocks may be narrower than the others.
    auto first = [](float edge) { return static_cast<int>(std::ceil(std::max(edge, 0.f) / BlockSize)); };
    auto last = [](float edge, int size) {
        // With a width of 20, an edge at 20 takes in the narrow third block, while one at 19 stops
        // after the second.
        return edge >= static_cast<float>(size) ? BlocksIn(size) : static_cast<int>(edge / BlockSize);
    };
    Blocks blocks { first(pixels.x), first(pixels.y), last(pixels.Max().x, width),
        last(pixels.Max().y, height) };
    for (int step = 0; step < MostSteps && blocks.left < blocks.right && blocks.top < blocks.bottom; ++step) {
        if (AreSolid(blocks))
            return Rect::Between(
                { static_cast<float>(blocks.left * BlockSize), static_cast<float>(blocks.top * BlockSize) },
                { static_cast<float>(std::min(blocks.right * BlockSize, width)),
                    static_cast<float>(std::min(blocks.bottom * BlockSize, height)) });
        // Eight pixels less on each side, so a rounded corner is soon left outside.
        blocks = { blocks.left + 1, blocks.top + 1, blocks.right - 1, blocks.bottom - 1 };
    }
    return {};
}
