/*
 * Supplies the templates that turn records into JSON and back, with converters for vectors,
 * colours and shared pointers. RecordFrom parses a text and hands it to ReadJson; RecordText lets
 * WriteJson fill a Json and then prints it. Both pick their branch by type at compile time and
 * call themselves again for list elements and for what a shared pointer holds. Records made with
 * JSON_FIELDS come back to them through ReadJsonField and WriteJsonField, so nested records take
 * the same path.
 */
#pragma once

#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/core/ParseJson.h"

#include <cmath>
#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <vector>

// Records that several hold and change together are shared pointers; an empty one is written as a default record.
namespace nlohmann {
// Serves conversions that go through the library itself; ReadJson and WriteJson have their own
// branch for shared pointers.
template <class T> struct adl_serializer<std::shared_ptr<T>> {
    template <class AnyJson> static void to_json(AnyJson& json, const std::shared_ptr<T>& record)
    {
        json = record ? *record : T {};
    }
    template <class AnyJson> static void from_json(const AnyJson& json, std::shared_ptr<T>& record)
    {
        // A new record is made rather than the old one overwritten, so others that hold the old
        // one do not see it change.
        record = std::make_shared<T>();
        json.get_to(*record);
    }
};
}

// Vectors are written as arrays: [x, y] and [x, y, z]. Objects with x, y and z are read, too.
template <class AnyJson> void to_json(AnyJson& json, const Vec2& v)
{
    json = { v.x, v.y };
}
template <class AnyJson> void from_json(const AnyJson& json, Vec2& v)
{
    // A missing x or y throws in either form, since at() checks.
    if (json.is_object())
        v = { json.at("x"), json.at("y") };
    else
        v = { json.at(0), json.at(1) };
}
template <class AnyJson> void to_json(AnyJson& json, const Vec3& v)
{
    json = { v.x, v.y, v.z };
}
template <class AnyJson> void from_json(const AnyJson& json, Vec3& v)
{
    // Only z may be missing: [1, 2] is read as (1, 2, 0).
    if (json.is_object())
        v = { json.at("x"), json.at("y"), json.value("z", 0.f) };
    else
        v = { json.at(0), json.at(1), json.size() > 2 ? json.at(2).template get<float>() : 0.f };
}

// Colours are written as "#RRGGBB" or "#RRGGBBAA". Objects with r, g, b and a are read, too.
std::string ColorText(const Color& color);
std::optional<Color> ParseColor(std::string_view text);

template <class AnyJson> void to_json(AnyJson& json, const Color& color)
{
    json = ColorText(color);
}
template <class AnyJson> void from_json(const AnyJson& json, Color& color)
{
    // An object must have r, g and b. A text that is no colour leaves `color` as it was, while a
    // value that is no text throws.
    if (json.is_object())
        color = { json.at("r"), json.at("g"), json.at("b"), json.value("a", 1.f) };
    else if (auto parsed = ParseColor(json.template get<std::string>()))
        color = *parsed;
}

template <class T> constexpr bool IsSharedRecord = false;
template <class T> constexpr bool IsSharedRecord<std::shared_ptr<T>> = true;
template <class T> constexpr bool IsJsonList = false;
// std::vector<bool> is left to the library: its elements are packed bits, which cannot be bound to
// the T& that ReadJson takes.
template <class T> constexpr bool IsJsonList<std::vector<T>> = !std::is_same_v<T, bool>;

// 1e300 is a number, but no whole one that fits.
template <class T> void CheckRange(const Json& from)
{
    // Whole numbers pass unchecked; the check is for floating-point ones, whose conversion to an
    // integer is undefined when they do not fit.
    if (!from.is_number_float())
        return;
    // For int, digits is 31 and the limit 2147483648: that number itself is refused, but
    // -2147483648 is accepted. The comparison below is negated as a whole so that NaN fails it,
    // too.
    const double limit = std::ldexp(1., std::numeric_limits<T>::digits);
    if (const double number = from.get<double>(); !(number < limit && number >= -limit))
        throw std::out_of_range("a number is too large");
}

// A from_json found for the type wins, be it from JSON_FIELDS or from the converters above. Shared
// pointers and lists come next, and the library gets the rest. Members missing in the JSON keep
// what `value` held before.
template <class T> void ReadJson(const Json& from, T& value)
{
    if constexpr (requires { from_json(from, value); })
        from_json(from, value);
    else if constexpr (IsSharedRecord<T>) {
        // Because the record is new, members missing in the JSON get the defaults of its type, not
        // the values of the record held before.
        value = std::make_shared<typename T::element_type>();
        ReadJson(from, *value);
    } else if constexpr (IsJsonList<T>) {
        // The list is read aside and moved in at the end, so an element that throws leaves `value`
        // unchanged. JsonList throws for what is no array.
        T read(JsonList(from).size());
        for (std::size_t i = 0; i < read.size(); ++i)
            ReadJson(from[i], read[i]);
        value = std::move(read);
    } else {
        // An enum is written as its number, so the range of its underlying type decides; whether
        // the number names an enumerator is not checked.
        if constexpr (std::is_enum_v<T>)
            CheckRange<std::underlying_type_t<T>>(from);
        else if constexpr (std::is_integral_v<T>)
            CheckRange<T>(from);
        from.get_to(value);
    }
}

// Chooses in the same order as ReadJson, so that a type is read back by the branch that matches
// the one that wrote it.
template <class T> void WriteJson(Json& to, const T& value)
{
    if constexpr (requires { to_json(to, value); })
        to_json(to, value);
    else if constexpr (IsSharedRecord<T>)
        value ? WriteJson(to, *value) : WriteJson(to, typename T::element_type());
    else if constexpr (IsJsonList<T>) {
        // Set before the loop so that an empty vector becomes [] and not null.
        to = Json::array();
        for (const auto& element : value)
            WriteJson(to.emplace_back(), element);
    } else
        to = value;
}

// What nearly every record has is compiled once, in Json.cpp.
#define JSON_COMMON_TYPE(prefix, Type)                                                                       \
    prefix template void ReadJson(const Json&, Type&);                                                       \
    prefix template void WriteJson(Json&, const Type&);
#define JSON_COMMON_TYPES(prefix)                                                                            \
    JSON_COMMON_TYPE(prefix, bool)                                                                           \
    JSON_COMMON_TYPE(prefix, int)                                                                            \
    JSON_COMMON_TYPE(prefix, std::int64_t)                                                                   \
    JSON_COMMON_TYPE(prefix, float)                                                                          \
    JSON_COMMON_TYPE(prefix, double)                                                                         \
    JSON_COMMON_TYPE(prefix, std::string)                                                                    \
    JSON_COMMON_TYPE(prefix, std::vector<int>)                                                               \
    JSON_COMMON_TYPE(prefix, std::vector<float>)                                                             \
    JSON_COMMON_TYPE(prefix, std::vector<std::string>)
// Files that include this header only get declarations for these types. Json.cpp expands the same
// list with an empty prefix, which compiles them, so a type added to the list needs no second
// entry there.
JSON_COMMON_TYPES(extern)

template <class T> T RecordFrom(std::string_view text)
{
    T record {};
    ReadJson(ParseJson(text), record);
    return record;
}

// Reads outside text into a record. False, with `record` unchanged, when it is no JSON or its values have wrong types.
template <class T> bool ParseRecord(std::string_view text, T& record, std::string* error = nullptr)
{
    try {
        // RecordFrom fills a record of its own, so the assignment is not reached when parsing or
        // reading throws.
        record = RecordFrom<T>(text);
        return true;
    } catch (const std::exception& e) {
        if (error)
            *error = e.what();
        return false;
    }
}

// With the default indent of -1 the text is a single line.
template <class T> std::string RecordText(const T& record, int indent)
{
    Json json;
    WriteJson(json, record);
    return JsonText(json, indent);
}
