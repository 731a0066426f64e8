#pragma once

#include "board/Position.h"

#include <vector>

// The cells of a board, of whatever size, looked up by position. It is written to JSON as `row` (the
// number of columns, x), `col` (the number of rows, y) and `values`, column by column.
template <class T> class Grid {
public:
    Grid() = default;
    Grid(int columns, int rows)
        : columnCount(columns)
        , rowCount(rows)
        , values(static_cast<std::size_t>(columns) * rows)
    {
    }

    int ColumnCount() const { return columnCount; }
    int RowCount() const { return rowCount; }
    bool Contains(Position p) const { return p.x >= 0 && p.x < columnCount && p.y >= 0 && p.y < rowCount; }

    // The cell must lie on the grid.
    T& operator[](Position p) { return values[Index(p)]; }
    const T& operator[](Position p) const { return values[Index(p)]; }

    auto begin() { return values.begin(); }
    auto end() { return values.end(); }
    auto begin() const { return values.begin(); }
    auto end() const { return values.end(); }

    template <class AnyJson> friend void to_json(AnyJson& json, const Grid& grid)
    {
        json = AnyJson::object();
        json["row"] = grid.columnCount;
        json["col"] = grid.rowCount;
        json["values"] = grid.values;
    }
    // A grid keeps its size, whatever the text says: cells that the text lacks stay as they are.
    template <class AnyJson> friend void from_json(const AnyJson& json, Grid& grid)
    {
        Grid read;
        ReadJsonField(json, "row", read.columnCount);
        ReadJsonField(json, "col", read.rowCount);
        ReadJsonField(json, "values", read.values);
        if (read.columnCount < 1 || read.rowCount < 1)
            return;
        for (std::size_t i = 0; i < read.values.size(); ++i) {
            const Position cell { static_cast<int>(i) / read.rowCount, static_cast<int>(i) % read.rowCount };
            if (grid.Contains(cell))
                grid[cell] = std::move(read.values[i]);
        }
    }

private:
    std::size_t Index(Position p) const { return static_cast<std::size_t>(p.x) * rowCount + p.y; }

    int columnCount = 0;
    int rowCount = 0;
    std::vector<T> values;
};
