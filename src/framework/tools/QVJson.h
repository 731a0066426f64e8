#pragma once

#include "engine/core/ParseJson.h"
#include "engine/core/Strings.h"

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

// Records to text and back. A file that calls it includes engine/core/JsonRecords.h, too.
class QVJson {
public:
    // Throws for a null pointer.
    template <class T> static std::string ToEngineJson(const T& record, bool prettyPrint = false)
    {
        if constexpr (requires { record == nullptr; })
            if (record == nullptr)
                throw std::invalid_argument("序列化的对象是null");
        return RecordText(record, prettyPrint ? 4 : -1);
    }

    // Nothing for a blank text. Throws for one that does not fit the record.
    template <class T> static std::optional<T> FromEngineJson(std::string_view text)
    {
        if (Strings::IsBlank(text))
            return std::nullopt;
        return RecordFrom<T>(text);
    }

    // For records whose members may be of several types: those records write and accept a "$type" of their own.
    template <class T> static std::string ToTreeJson(const T& record, bool prettyPrint = false)
    {
        return ToEngineJson(record, prettyPrint);
    }
    template <class T> static std::optional<T> FromTreeJson(std::string_view text)
    {
        return FromEngineJson<T>(text);
    }
};
