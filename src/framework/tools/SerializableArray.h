#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <stdexcept>
#include <vector>

// A grid of `row` by `col` elements in saved records, written with its elements row by row as `values`.
template <class T> class SerializableArray {
public:
    SerializableArray() = default;
    SerializableArray(int rowCount, int colCount) { Resize(rowCount, colCount); }

    int Row() const { return row; }
    int Col() const { return col; }
    bool Contains(int r, int c) const { return r >= 0 && r < row && c >= 0 && c < col; }

    // Throws std::out_of_range outside the grid.
    T& operator()(int r, int c) { return values[IndexOf(r, c)]; }
    const T& operator()(int r, int c) const { return values[IndexOf(r, c)]; }

    std::vector<T>& Values() { return values; } // row by row
    const std::vector<T>& Values() const { return values; }

    template <class AnyJson> friend void to_json(AnyJson& json, const SerializableArray& grid)
    {
        json = AnyJson::object();
        WriteJsonField(json, "row", grid.row);
        WriteJsonField(json, "col", grid.col);
        WriteJsonField(json, "values", grid.values);
    }
    // Saves and cloud copies come from outside: a grid whose sizes don't fit its elements is refused.
    template <class AnyJson> friend void from_json(const AnyJson& json, SerializableArray& grid)
    {
        SerializableArray read;
        ReadJsonField(json, "row", read.row);
        ReadJsonField(json, "col", read.col);
        ReadJsonField(json, "values", read.values);
        if (read.row < 1 || read.col < 1)
            read.values.clear();
        else if (const std::int64_t count = std::int64_t { read.row } * read.col;
                 count > static_cast<std::int64_t>(read.values.size()))
            throw std::out_of_range("A grid has fewer elements than its size says");
        else
            read.values.resize(static_cast<std::size_t>(count));
        grid = std::move(read);
    }

private:
    void Resize(int rowCount, int colCount)
    {
        if (rowCount < 0 || colCount < 0)
            throw std::out_of_range("A grid cannot have a negative size");
        row = rowCount;
        col = colCount;
        values.resize(static_cast<std::size_t>(row) * static_cast<std::size_t>(col));
    }
    std::size_t IndexOf(int r, int c) const
    {
        if (!Contains(r, c))
            throw std::out_of_range("A place outside the grid");
        return static_cast<std::size_t>(r) * static_cast<std::size_t>(col) + static_cast<std::size_t>(c);
    }

    int row = 0, col = 0;
    std::vector<T> values;
};
