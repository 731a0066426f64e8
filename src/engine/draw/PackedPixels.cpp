#include "engine/draw/PackedPixels.h"

#include <algorithm>
#include <memory>
#include <stdexcept>
#define ZSTD_STATIC_LINKING_ONLY // for ZSTD_c_literalCompressionMode
#include <zstd.h>

namespace {
constexpr std::size_t PieceSize = 256 << 10; // stays in the processor's cache
constexpr std::size_t MostPieceSize = 64 << 20;
constexpr std::size_t RowsTogether = 8;
}

std::string PackedPixels::Pack(int width, int height, std::span<const std::uint8_t> rgba)
{
    const std::size_t rowSize = static_cast<std::size_t>(width) * 4;
    const std::size_t rows = std::max<std::size_t>(1, PieceSize / rowSize / RowsTogether) * RowsTogether;
    const std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context { ZSTD_createCCtx(), &ZSTD_freeCCtx };
    // Quick to unpack, as the player waits for it: a quarter less work for a twentieth more bytes.
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, 9);
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_checksumFlag, 0);
    ZSTD_CCtx_setParameter(context.get(), ZSTD_c_literalCompressionMode, ZSTD_ps_disable);
    std::string packed;
    for (std::size_t row = 0; row < static_cast<std::size_t>(height); row += rows) {
        const auto piece
            = rgba.subspan(row * rowSize, std::min(rows, static_cast<std::size_t>(height) - row) * rowSize);
        const std::size_t begin = packed.size();
        packed.resize(begin + ZSTD_compressBound(piece.size()));
        packed.resize(begin
            + ZSTD_compress2(
                context.get(), packed.data() + begin, packed.size() - begin, piece.data(), piece.size()));
    }
    return packed;
}

PackedPixels::PackedPixels(int width, int height_, Reader reader)
    : rowSize(static_cast<std::size_t>(width) * 4)
    , height(static_cast<std::size_t>(height_))
    , read(std::move(reader))
{
    if (width <= 0 || height_ <= 0)
        throw std::runtime_error("a page has no size");
}

void PackedPixels::Skip()
{
    nextRow = height;
    packed.clear();
    packed.shrink_to_fit();
}

std::span<const std::uint8_t> PackedPixels::Next()
{
    static std::vector<std::uint8_t> rows;
    static const std::unique_ptr<ZSTD_DCtx, decltype(&ZSTD_freeDCtx)> context { ZSTD_createDCtx(),
        &ZSTD_freeDCtx };
    if (nextRow == 0) {
        packed = read();
        nextPiece = 0;
    }
    const std::string_view rest = std::string_view(packed).substr(nextPiece);
    const std::size_t packedSize = ZSTD_findFrameCompressedSize(rest.data(), rest.size());
    if (ZSTD_isError(packedSize))
        return {};
    const unsigned long long size = ZSTD_getFrameContentSize(rest.data(), packedSize);
    const std::size_t most = std::min(MostPieceSize, (height - nextRow) * rowSize);
    if (size == 0 || size > most || size % rowSize != 0) // also when it is unknown
        return {};
    if (rows.size() < size)
        rows.resize(size);
    if (ZSTD_decompressDCtx(context.get(), rows.data(), size, rest.data(), packedSize) != size)
        return {};
    nextPiece += packedSize;
    nextRow += size / rowSize;
    if (IsAtEnd())
        Skip();
    return { rows.data(), size };
}
