#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>

// What is done to texts that others wrote: settings, answers of servers, names of files.
namespace Strings {

std::string_view Trim(std::string_view text); // without the white space around it
bool IsBlank(std::string_view text); // nothing but white space
std::string ToLower(std::string_view text); // the letters of ASCII

// Nothing when there is more in the text than a number, or one that doesn't fit.
template <class T> std::optional<T> ToNumber(std::string_view text)
{
    T number {};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end ? std::optional(number) : std::nullopt;
}

}
