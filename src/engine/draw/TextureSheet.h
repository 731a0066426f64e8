#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>

// Storage on the graphics card that small textures share, so that many are drawn in one go and one takes the
// place of another without new memory. It gives places away in cells.
class TextureSheet {
public:
    static constexpr int Side = 1024; // pixels

    explicit TextureSheet(unsigned itsStorage)
        : storage(itsStorage)
    {
    }

    unsigned Storage() const { return storage; } // its GL name

    struct Spot {
        int x, y; // pixels from the top left
    };
    std::optional<Spot> Take(int width, int height);
    void GiveBack(Spot spot, int width, int height) { Flip(spot, width, height); }
    bool IsEmpty() const;

private:
    static constexpr int CellSize = 16, Cells = Side / CellSize;
    using Row = std::uint64_t; // a bit for each cell
    static_assert(Cells == 64);

    void Flip(Spot spot, int width, int height);

    unsigned storage;
    std::array<Row, Cells> taken {};
};
