#include "engine/draw/PackedPixels.h"

#include "engine/files/BundleWriter.h"

#include <algorithm>
#include <stdexcept>
#include <zstd.h>

namespace {
constexpr std::size_t PieceSize = 256 << 10; // stays in the processor's cache
constexpr std::size_t MostPieceSize = 64 << 20;
constexpr std::size_t RowsTogether = 8;

std::size_t SizeOf(std::string_view piece)
{
    const unsigned long long size = ZSTD_getFrameContentSize(piece.data(), piece.size());
    if (size > MostPieceSize) // also when it is unknown
        throw std::runtime_error("a page is damaged");
    return size;
}
}

std::string PackedPixels::Pack(int width, int height, std::span<const std::uint8_t> rgba)
{
    const std::size_t rowSize = static_cast<std::size_t>(width) * 4;
    const std::size_t rows = std::max<std::size_t>(1, PieceSize / rowSize / RowsTogether) * RowsTogether;
    std::string packed;
    for (std::size_t row = 0; row < static_cast<std::size_t>(height); row += rows) {
        const auto piece
            = rgba.subspan(row * rowSize, std::min(rows, static_cast<std::size_t>(height) - row) * rowSize);
        packed += BundleWriter::Pack({ reinterpret_cast<const char*>(piece.data()), piece.size() });
    }
    return packed;
}

PackedPixels::PackedPixels(int width, int height, std::string packedPieces, Reader reader)
    : read(std::move(reader))
{
    if (width <= 0 || height <= 0)
        throw std::runtime_error("a page has no size");
    const std::size_t rowSize = static_cast<std::size_t>(width) * 4;
    std::size_t size = 0;
    for (std::string_view rest = packedPieces; !rest.empty();) {
        const std::size_t packedSize = ZSTD_findFrameCompressedSize(rest.data(), rest.size());
        const std::size_t pieceSize = ZSTD_isError(packedSize) ? 0 : SizeOf(rest.substr(0, packedSize));
        if (pieceSize == 0 || pieceSize % rowSize != 0)
            throw std::runtime_error("a page is damaged");
        size += pieceSize;
        mostPieceSize = std::max(mostPieceSize, pieceSize);
        rest.remove_prefix(packedSize);
        pieceEnds.push_back(packedPieces.size() - rest.size());
    }
    if (size != rowSize * static_cast<std::size_t>(height))
        throw std::runtime_error("a page is incomplete");
    if (!read)
        packed = std::move(packedPieces);
}

std::span<const std::uint8_t> PackedPixels::Next()
{
    static std::vector<std::uint8_t> rows;
    const std::size_t begin = next == 0 ? 0 : pieceEnds[next - 1], packedSize = pieceEnds[next] - begin;
    ++next;
    const std::string again = read ? read(begin, packedSize) : std::string();
    const std::string_view piece = read ? again : std::string_view(packed).substr(begin, packedSize);
    if (rows.size() < mostPieceSize)
        rows.resize(mostPieceSize);
    const std::size_t size = ZSTD_decompress(rows.data(), mostPieceSize, piece.data(), piece.size());
    if (ZSTD_isError(size))
        return {};
    return { rows.data(), size };
}
