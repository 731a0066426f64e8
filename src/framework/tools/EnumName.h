#pragma once

#include <array>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace enum_name {
// "GameLanguage::English", or "(GameLanguage)14" for what is no value of the enumeration. The compiler knows the names.
template <auto Value> constexpr std::string_view Written()
{
    constexpr std::string_view function = __PRETTY_FUNCTION__;
    constexpr std::size_t start = function.find("= ") + 2;
    return function.substr(start, function.rfind(']') - start);
}

template <class E, std::size_t... Index> constexpr auto WrittenValues(std::index_sequence<Index...>)
{
    return std::array { Written<static_cast<E>(Index)>()... };
}
}

// "English" for GameLanguage::English; the number for what is no value of the enumeration.
// For values from 0 to 127.
template <class E>
    requires std::is_enum_v<E>
std::string EnumName(E value)
{
    static constexpr auto written = enum_name::WrittenValues<E>(std::make_index_sequence<128> {});
    const auto number = static_cast<long long>(value);
    const std::string_view name = number >= 0 && number < 128 ? written[number] : "";
    const std::size_t colon = name.rfind(':');
    return colon == name.npos || name.rfind(')') + 1 > colon ? std::to_string(number)
                                                             : std::string(name.substr(colon + 1));
}
