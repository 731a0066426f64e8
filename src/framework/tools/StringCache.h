#pragma once

#include "framework/tools/EnumName.h"

#include <fmt/format.h>
#include <map>
#include <string>
#include <string_view>

// Keys made of a text, "_" and a value, such as "Ads_LocalUTC". Each is built once, so that asking for it every
// frame costs a look-up. Nothing uses it yet.
template <class T> class StringCache {
public:
    static const std::string& Get(std::string_view text, const T& value)
    {
        auto found = caches.find(text);
        if (found == caches.end())
            found = caches.emplace(std::string(text), std::map<T, std::string> {}).first;
        std::string& combined = found->second[value];
        if (combined.empty())
            combined = fmt::format("{}_{}", text, TextOf(value));
        return combined;
    }

private:
    static std::string TextOf(const T& value)
    {
        if constexpr (std::is_enum_v<T>)
            return EnumName(value);
        else
            return fmt::format("{}", value);
    }

    static inline std::map<std::string, std::map<T, std::string>, std::less<>> caches;
};
