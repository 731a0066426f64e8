#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <vector>

// A picture packed in pieces of whole rows, so that it can be unpacked a little at a time and without memory
// for all of it. RGBA, rows from the top.
class PackedPixels {
public:
    static std::string Pack(int width, int height, std::span<const std::uint8_t> rgba);

    PackedPixels() = default;
    // Throws std::runtime_error when the pieces don't make a picture of that size.
    PackedPixels(int width, int height, std::string packed);

    bool IsEmpty() const { return packed.empty(); }
    bool IsAtEnd() const { return position == packed.size(); }
    void Rewind() { position = 0; }
    void Skip() { position = packed.size(); }
    // The next rows, valid until the next call for any picture. Empty for a damaged piece.
    std::span<const std::uint8_t> Next();

private:
    std::string_view NextPiece() const;

    std::string packed;
    std::size_t position = 0;
};
