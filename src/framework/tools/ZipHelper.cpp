#include "framework/tools/ZipHelper.h"

#include <openssl/evp.h>
#include <stdexcept>
#include <zlib.h>

namespace {
constexpr int GzipWindow = 15 + 16; // the widest window, in a gzip file
constexpr std::size_t MaxUnpacked = 256 << 20; // a few packed bytes could otherwise fill the memory

void SetInput(z_stream& stream, std::string_view bytes)
{
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
}
}

std::string ZipHelper::Compress(std::string_view bytes)
{
    z_stream stream {};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("gzip cannot start");
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    SetInput(stream, bytes);
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::string ZipHelper::Decompress(std::string_view zippedBytes)
{
    z_stream stream {};
    if (inflateInit2(&stream, GzipWindow) != Z_OK)
        throw std::runtime_error("gzip cannot start");
    SetInput(stream, zippedBytes);
    std::string bytes;
    char chunk[1024];
    int result = Z_OK;
    while (result == Z_OK && bytes.size() < MaxUnpacked) {
        stream.next_out = reinterpret_cast<Bytef*>(chunk);
        stream.avail_out = sizeof chunk;
        result = inflate(&stream, Z_NO_FLUSH);
        bytes.append(chunk, sizeof chunk - stream.avail_out);
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END)
        throw std::runtime_error("Not whole gzip data");
    return bytes;
}

std::string ZipHelper::GZipCompressString(std::string_view text)
{
    return text.empty() ? std::string() : ToBase64(Compress(text));
}

std::string ZipHelper::GZipDecompressString(std::string_view zippedText)
{
    return zippedText.empty() ? std::string() : Decompress(FromBase64(zippedText));
}

std::string ZipHelper::ToBase64(std::string_view bytes)
{
    std::string text(4 * ((bytes.size() + 2) / 3) + 1, '\0');
    const int length = EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()),
        reinterpret_cast<const unsigned char*>(bytes.data()), static_cast<int>(bytes.size()));
    text.resize(static_cast<std::size_t>(length));
    return text;
}

std::string ZipHelper::FromBase64(std::string_view text)
{
    std::string bytes(text.size() / 4 * 3, '\0');
    const int length = EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()),
        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    if (length < 0 || text.size() % 4 != 0)
        throw std::runtime_error("Not a Base64 text");
    // The decoder counts the padding as bytes.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    bytes.resize(static_cast<std::size_t>(length) - padding);
    return bytes;
}
