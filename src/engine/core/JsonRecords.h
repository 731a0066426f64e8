#pragma once

#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/core/ParseJson.h"

// Records that several hold and change together are shared pointers; an empty one is written as a default record.
namespace nlohmann {
template <class T> struct adl_serializer<std::shared_ptr<T>> {
    template <class AnyJson> static void to_json(AnyJson& json, const std::shared_ptr<T>& record)
    {
        json = record ? *record : T {};
    }
    template <class AnyJson> static void from_json(const AnyJson& json, std::shared_ptr<T>& record)
    {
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
    if (json.is_object())
        color = { json.at("r"), json.at("g"), json.at("b"), json.value("a", 1.f) };
    else if (auto parsed = ParseColor(json.template get<std::string>()))
        color = *parsed;
}

// Reads outside text into a record. False, with `record` unchanged, when it is no JSON or its values have wrong types.
template <class T> bool ParseRecord(std::string_view text, T& record, std::string* error = nullptr)
{
    try {
        T parsed = ParseJson(text).template get<T>();
        record = std::move(parsed);
        return true;
    } catch (const std::exception& e) {
        if (error)
            *error = e.what();
        return false;
    }
}

template <class T> std::string RecordText(const T& record)
{
    return Json(record).dump(-1, ' ', false, Json::error_handler_t::replace);
}
