#pragma once

#include <string>
#include <string_view>

// Long texts packed small: gzip, and gzip carried in Base64. Unpacking throws std::runtime_error for broken
// input.
class ZipHelper {
public:
    static std::string GZipCompressString(std::string_view text); // in Base64; "" for ""
    static std::string GZipDecompressString(std::string_view zippedText);
    static std::string Compress(std::string_view bytes);
    static std::string Decompress(std::string_view zippedBytes);
    static std::string ToBase64(std::string_view bytes);
    static std::string FromBase64(std::string_view text);
};
