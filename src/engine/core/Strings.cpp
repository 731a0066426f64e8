#include "engine/core/Strings.h"

namespace {
constexpr std::string_view WhiteSpace = " \t\r\n\v\f";
}

namespace Strings {

std::string_view Trim(std::string_view text)
{
    const std::size_t start = text.find_first_not_of(WhiteSpace);
    return start == text.npos ? "" : text.substr(start, text.find_last_not_of(WhiteSpace) + 1 - start);
}

bool IsBlank(std::string_view text)
{
    return Trim(text).empty();
}

std::string ToLower(std::string_view text)
{
    std::string lower { text };
    for (char& c : lower)
        c = c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
    return lower;
}

}
