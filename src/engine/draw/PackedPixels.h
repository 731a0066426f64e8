#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>
#include <string>

// A picture packed in pieces of whole rows, so that it can be unpacked a little at a time and without memory
// for all of it. Rows from the top.
class PackedPixels {
public:
    static std::string Pack(int width, int height, std::span<const std::uint8_t> rgba);

    // Fills a buffer with what was packed, from a place in it on. Answers whether there was as much.
    using Reader = std::function<bool(std::size_t place, std::span<char> buffer)>;

    PackedPixels() = default;
    // Throws std::runtime_error for a picture without a size.
    PackedPixels(int width, int height, Reader reader);

    bool IsEmpty() const { return height == 0; }
    bool IsAtEnd() const { return nextRow == height; }
    void Rewind() { nextRow = nextPiece = 0; }
    void Skip() { nextRow = height; } // to the end
    // The next rows, blue before red, valid until the next call for any picture. Empty when they are damaged or missing.
    std::span<const std::uint8_t> Next();

private:
    std::size_t rowSize = 0, height = 0;
    std::size_t nextRow = 0;
    std::size_t nextPiece = 0; // where it begins in what was packed
    Reader read;
};
