/*
 * Keeps track of which cells of a shared texture are taken, with a 64-bit number for each row of
 * cells. Take searches from the top for the first free block and marks it, and GiveBack clears it
 * through the same Flip. As Flip only inverts, a spot must be given back once, with the size it
 * was taken with.
 */
#include "engine/draw/TextureSheet.h"

#include <algorithm>
#include <bit>

namespace {
// The bits at which as many set ones begin.
std::uint64_t BeginningsOfRuns(std::uint64_t bits, int length)
{
    // The known length doubles until the rest is shorter: for 5 it goes 1, 2, 4, 5. The shift
    // brings in zeros, so no run reaches past the right edge.
    for (int known = 1; known < length;) {
        const int step = std::min(known, length - known);
        bits &= bits >> step;
        known += step;
    }
    return bits;
}
}

std::optional<TextureSheet::Spot> TextureSheet::Take(int width, int height)
{
    // Rounded up: 17 pixels take 2 cells.
    const int columns = (width + CellSize - 1) / CellSize, rows = (height + CellSize - 1) / CellSize;
    for (int y = 0; y + rows <= Cells; ++y) {
        // A column is free only if it is free in all the rows.
        Row used = 0;
        for (int row = y; row < y + rows; ++row)
            used |= taken[static_cast<std::size_t>(row)];
        const Row beginnings = BeginningsOfRuns(~used, columns);
        if (beginnings == 0)
            continue;
        const Spot spot { std::countr_zero(beginnings) * CellSize, y * CellSize };
        Flip(spot, width, height);
        return spot;
    }
    return std::nullopt;
}

// From free to taken or back.
void TextureSheet::Flip(Spot spot, int width, int height)
{
    const int columns = (width + CellSize - 1) / CellSize, rows = (height + CellSize - 1) / CellSize;
    // Shifting by all 64 bits would be undefined, so the full width has its own case. For 3
    // columns at x 32, the bits 111 move up by 2.
    const Row cells = (columns == Cells ? ~Row { 0 } : (Row { 1 } << columns) - 1) << spot.x / CellSize;
    for (int row = spot.y / CellSize; row < spot.y / CellSize + rows; ++row)
        taken[static_cast<std::size_t>(row)] ^= cells;
}

bool TextureSheet::IsEmpty() const
{
    return std::ranges::all_of(taken, [](Row row) { return row == 0; });
}
