#pragma once

#include "framework/tools/SerializableArray.h"
#include "merging/Position.h"

#include <algorithm>
#include <ranges>

// The cells of a board, of whatever size, looked up by position. The saved form calls the columns rows.
template <class T> class Grid : public SerializableArray<T> {
public:
    using SerializableArray<T>::SerializableArray;

    bool Contains(Position cell) const { return SerializableArray<T>::Contains(cell.x, cell.y); }
    // Throws std::out_of_range beside the board.
    T& operator[](Position cell) { return (*this)(cell.x, cell.y); }
    const T& operator[](Position cell) const { return (*this)(cell.x, cell.y); }

    // All of these go column by column, each from the top.
    auto Cells() const
    {
        return std::views::iota(0, this->Row() * this->Col())
            | std::views::transform([rows = this->Col()](int index) {
                  return Position { index / rows, index % rows };
              });
    }
    template <class Test> std::vector<Position> FindAll(Test test) const
    {
        std::vector<Position> found;
        for (std::size_t i = 0; i < this->Values().size(); ++i)
            if (test(this->Values()[i]))
                found.push_back(PositionOf(i));
        return found;
    }
    // UnAvailablePos when none passes.
    template <class Test> Position FindFirst(Test test) const
    {
        const auto found = std::ranges::find_if(this->Values(), test);
        return found == this->Values().end() ? Position::UnAvailablePos
                                             : PositionOf(found - this->Values().begin());
    }
    template <class Test> int CountIf(Test test) const
    {
        return static_cast<int>(std::ranges::count_if(this->Values(), test));
    }

    // A board keeps its size, whatever a saved text says.
    template <class AnyJson> friend void from_json(const AnyJson& json, Grid& grid)
    {
        SerializableArray<T> read;
        from_json(json, read);
        for (Position cell; cell.x < std::min(grid.Row(), read.Row()); ++cell.x)
            for (cell.y = 0; cell.y < std::min(grid.Col(), read.Col()); ++cell.y)
                grid[cell] = std::move(read(cell.x, cell.y));
    }

private:
    Position PositionOf(std::size_t index) const
    {
        return { static_cast<int>(index) / this->Col(), static_cast<int>(index) % this->Col() };
    }
};
