/*
 * Packs pixels with LZ4 in pieces that don't depend on each other, and unpacks them one at a time.
 * Pack swaps red and blue, stores each row as its difference from the one above, and puts a
 * four-byte size before each compressed piece. Next undoes the differences but leaves blue first.
 * Both take the height of a piece from RowsInPiece, so pieces taller than it allows no longer
 * unpack.
 */
#include "engine/draw/PackedPixels.h"

#include <algorithm>
#include <array>
#include <bit>
#include <lz4hc.h>
#include <stdexcept>

namespace {
constexpr std::size_t PieceSize = 256 << 10; // stays in the processor's cache
constexpr std::size_t RowsTogether = 8;

std::size_t RowsInPiece(std::size_t rowSize)
{
    // Rounds down to a multiple of eight rows, but never below eight: rows of 1,200 bytes give
    // 218, so 216. The row size must not be zero.
    return std::max<std::size_t>(1, PieceSize / rowSize / RowsTogether) * RowsTogether;
}
}

// Each piece follows its size. The player waits while it is unpacked, so it comes as the graphics card takes it. Of all
// rows but the first it has what differs from the one above: a tenth less to download.
std::string PackedPixels::Pack(int width, int height, std::span<const std::uint8_t> rgba)
{
    const std::size_t rowSize = static_cast<std::size_t>(width) * 4;
    std::string packed;
    while (!rgba.empty()) {
        const auto rows = rgba.first(std::min(rgba.size(), RowsInPiece(rowSize) * rowSize));
        rgba = rgba.subspan(rows.size());
        std::string piece(rows.begin(), rows.end());
        for (std::size_t i = 0; i < piece.size(); i += 4)
            std::swap(piece[i], piece[i + 2]);
        // From the end backwards, so that the row above still has its real values. A column of 10,
        // 12, 15 becomes 10, 2, 3; differences wrap around at 256.
        for (std::size_t i = piece.size(); i-- > rowSize;)
            piece[i] = static_cast<char>(piece[i] - piece[i - rowSize]);

        const int length = static_cast<int>(piece.size());
        std::string bytes(static_cast<std::size_t>(LZ4_compressBound(length)), '\0');
        const std::uint32_t size = static_cast<std::uint32_t>(LZ4_compress_HC(
            piece.data(), bytes.data(), length, static_cast<int>(bytes.size()), LZ4HC_CLEVEL_DEFAULT));
        packed.append(reinterpret_cast<const char*>(&size), sizeof size).append(bytes, 0, size);
    }
    return packed;
}

PackedPixels::PackedPixels(int width, int height_, Reader reader)
    : rowSize(static_cast<std::size_t>(width) * 4)
    , height(static_cast<std::size_t>(height_))
    , read(std::move(reader))
{
    // Next divides by the row size.
    if (width <= 0 || height_ <= 0)
        throw std::runtime_error("a page has no size");
}

std::span<const std::uint8_t> PackedPixels::Next()
{
    static std::vector<std::uint8_t> rows; // these two are never smaller, as growing fills them
    static std::vector<char> piece;
    const std::size_t most = std::min(RowsInPiece(rowSize), height - nextRow) * rowSize;
    rows.resize(std::max(rows.size(), most));
    std::array<char, sizeof(std::uint32_t)> sizeBytes;
    if (!read(nextPiece, sizeBytes))
        return {};
    const auto packedSize = std::bit_cast<std::uint32_t>(sizeBytes);
    // A damaged size must not make the buffer grow without limit.
    if (packedSize > static_cast<std::uint32_t>(LZ4_compressBound(static_cast<int>(most))))
        return {};
    piece.resize(std::max<std::size_t>(piece.size(), packedSize));
    if (!read(nextPiece + sizeBytes.size(), { piece.data(), packedSize }))
        return {};
    const int unpacked = LZ4_decompress_safe(piece.data(), reinterpret_cast<char*>(rows.data()),
        static_cast<int>(packedSize), static_cast<int>(most));
    // LZ4 answers with a negative number for damaged data.
    const auto size = static_cast<std::size_t>(std::max(unpacked, 0));
    if (size == 0 || size % rowSize != 0)
        return {};
    // From the top down, as each row needs the finished one above it: 10, 2, 3 becomes 10, 12, 15
    // again.
    for (std::size_t row = rowSize; row < size; row += rowSize)
        std::transform(
            &rows[row], &rows[row] + rowSize, &rows[row - rowSize], &rows[row], std::plus<std::uint8_t> {});
    // Moves on only after success, so a failed call leaves the position at the same piece.
    nextPiece += sizeBytes.size() + packedSize;
    nextRow += size / rowSize;
    return { rows.data(), size };
}
