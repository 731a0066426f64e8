#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <vector>

// A picture packed in pieces of whole rows, so that it can be unpacked a little at a time and without memory
// for all of it. RGBA, rows from the top.
class PackedPixels {
public:
    static std::string Pack(int width, int height, std::span<const std::uint8_t> rgba);

    // Reads bytes of what was packed again, from a place in it. Empty when that has gone.
    using Reader = std::function<std::string(std::size_t position, std::size_t size)>;

    PackedPixels() = default;
    // Throws std::runtime_error when the pieces don't make a picture of that size. With a reader, nothing stays
    // in memory but where each piece lies.
    PackedPixels(int width, int height, std::string packed, Reader reader = {});

    bool IsEmpty() const { return pieceEnds.empty(); }
    bool IsAtEnd() const { return next == pieceEnds.size(); }
    void Rewind() { next = 0; }
    void Skip() { next = pieceEnds.size(); }
    // The next rows, valid until the next call for any picture. Empty for a damaged piece.
    std::span<const std::uint8_t> Next();

private:
    std::vector<std::size_t> pieceEnds;
    std::size_t next = 0;
    std::size_t mostPieceSize = 0; // unpacked
    std::string packed; // empty with a reader
    Reader read;
};
