#pragma once

#include "engine/core/Json.h"

#include <array>
#include <cstddef>
#include <functional>
#include <string>

// Where a neighbour of a cell lies. The numbers are stored in tables.
enum class TDirection : int {
    None = -2,
    EDir_InSitu = -1,
    EDir_Up = 0,
    EDir_Right = 1,
    EDir_Down = 2,
    EDir_Left = 3,
    EDir_RightUp = 4,
    EDir_RightDown = 5,
    EDir_LeftDown = 6,
    EDir_LeftUp = 7
};

// The four neighbours that share an edge with a cell, in the order in which the rules visit them.
constexpr std::array SideDirections { TDirection::EDir_Up, TDirection::EDir_Down, TDirection::EDir_Left,
    TDirection::EDir_Right };

// A cell of a board or of the bag: column x from the left, row y from the top.
struct Position {
    static constexpr int GRID_COUNT = 9; // row stride of the flat index
    static constexpr int ColumnCount = 7;
    static constexpr int RowCount = 9;
    // What a search answers when it finds no cell, and what clears a selection.
    static const Position UnAvailablePos;

    int x = 0;
    int y = 0;

    JSON_FIELDS(Position, x, y)

    constexpr bool operator==(const Position&) const = default;

    // Whether it lies on the main board (or the bag, which has the same size).
    constexpr bool IsAvailable() const { return x >= 0 && x < ColumnCount && y >= 0 && y < RowCount; }
    constexpr void MakeItUnAvailable() { *this = { -1, -1 }; }

    constexpr int ToInt() const { return x + y * GRID_COUNT; }
    static constexpr Position FromInt(int index) { return { index % GRID_COUNT, index / GRID_COUNT }; }

    // The cell `steps` away along a direction; it may lie off the board.
    Position GoTo(TDirection direction, int steps = 1) const;

    // The squared distance: enough to compare by, and a whole number.
    static constexpr int GetSqrtDistance(Position a, Position b)
    {
        return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
    }
    static float GetDistance(Position a, Position b);

    // As log lines and analytics write it: "(3,5)".
    std::string ToString() const;
};

inline constexpr Position Position::UnAvailablePos { -99999, -99999 };

template <> struct std::hash<Position> {
    std::size_t operator()(Position p) const noexcept
    {
        return std::hash<long long> {}(static_cast<long long>(p.x) << 32 ^ static_cast<unsigned>(p.y));
    }
};

// Every cell in scan order: column by column, each from the top. The first find of a search wins ties.
inline constexpr auto BoardCells = [] {
    std::array<Position, Position::ColumnCount * Position::RowCount> cells;
    std::size_t next = 0;
    for (int x = 0; x < Position::ColumnCount; ++x)
        for (int y = 0; y < Position::RowCount; ++y)
            cells[next++] = { x, y };
    return cells;
}();
