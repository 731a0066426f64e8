#include "framework/tools/QuillvaneMd5Helper.h"

#include "engine/files/Files.h"

#include <fmt/format.h>
#include <openssl/evp.h>

namespace {
// Calls `visit` for each character that counts, and says whether it stands inside a text.
template <class Visit> void VisitJson(std::string_view json, const Visit& visit)
{
    bool isInText = false;
    bool isEscaped = false;
    for (char c : json) {
        const bool isQuote = c == '"' && !isEscaped;
        isEscaped = isInText && c == '\\' && !isEscaped;
        if (isQuote)
            isInText = !isInText;
        if (isInText || isQuote || std::string_view(" \t\r\n\v\f").find(c) == std::string_view::npos)
            visit(c, isInText || isQuote);
    }
}
}

std::string QuillvaneMd5Helper::GetStringMD5(std::string_view text)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
    std::string digits;
    for (unsigned i = 0; i < length; ++i)
        digits += fmt::format("{:02x}", digest[i]);
    return digits;
}

std::string QuillvaneMd5Helper::GetByteFileMD5(const std::string& path)
{
    const auto bytes = Files::Read(path);
    return bytes ? GetStringMD5(*bytes) : std::string();
}

std::string QuillvaneMd5Helper::GetJsonFileMD5(const std::string& path)
{
    const auto text = Files::Read(path);
    return text ? GetStringMD5(Compress(*text)) : std::string();
}

std::string QuillvaneMd5Helper::Compress(std::string_view json)
{
    std::string compact;
    VisitJson(json, [&](char c, bool) { compact += c; });
    return compact;
}

std::string QuillvaneMd5Helper::Format(std::string_view json)
{
    std::string text;
    std::size_t depth = 0;
    auto breakLine = [&] { text += '\n' + std::string(depth, '\t'); };
    VisitJson(json, [&](char c, bool isInText) {
        const bool isEmptySoFar = text.ends_with('{') || text.ends_with('[');
        if (isInText) {
            if (isEmptySoFar && depth > 0 && c == '"')
                breakLine();
            text += c;
            return;
        }
        if (c == '}' || c == ']') {
            depth -= depth > 0;
            if (!isEmptySoFar)
                breakLine();
            text += c;
            return;
        }
        if (isEmptySoFar)
            breakLine();
        text += c;
        if (c == '{' || c == '[')
            ++depth;
        else if (c == ',')
            breakLine();
        else if (c == ':')
            text += ' ';
    });
    return text;
}
