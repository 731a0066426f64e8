#pragma once

#include <string>
#include <string_view>

// MD5 digests as 32 lower-case hexadecimal digits.
class QuillvaneMd5Helper {
public:
    static std::string GetStringMD5(std::string_view text);
    static std::string GetByteFileMD5(const std::string& path); // "" when there is no such file
    // The same for two JSON files that differ only in their layout.
    static std::string GetJsonFileMD5(const std::string& path);

    static std::string Compress(std::string_view json); // without white space outside texts
    static std::string Format(std::string_view json); // laid out for reading
};
