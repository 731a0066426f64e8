#pragma once

#include <memory>
#include <nlohmann/detail/macro_scope.hpp>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// JSON with its members in the order in which they were written.
using Json = nlohmann::ordered_json;

// Makes a plain struct read and write JSON, by one line in the struct that names its members. They are
// written in that order, enums as numbers; a missing or null member keeps the struct's default.
// A file that reads or writes records includes engine/core/JsonRecords.h.
#define JSON_FIELDS(Type, ...)                                                                               \
    template <class AnyJson> friend void to_json(AnyJson& json, const Type& record)                          \
    {                                                                                                        \
        json = AnyJson::object();                                                                            \
        NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(JSON_WRITE_FIELD, __VA_ARGS__))                             \
    }                                                                                                        \
    template <class AnyJson> friend void from_json(const AnyJson& json, Type& record)                        \
    {                                                                                                        \
        NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(JSON_READ_FIELD, __VA_ARGS__))                              \
    }

// The same for a struct derived from another such struct, whose members come first.
#define JSON_FIELDS_DERIVED(Type, Base, ...)                                                                 \
    template <class AnyJson> friend void to_json(AnyJson& json, const Type& record)                          \
    {                                                                                                        \
        to_json(json, static_cast<const Base&>(record));                                                     \
        NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(JSON_WRITE_FIELD, __VA_ARGS__))                             \
    }                                                                                                        \
    template <class AnyJson> friend void from_json(const AnyJson& json, Type& record)                        \
    {                                                                                                        \
        from_json(json, static_cast<Base&>(record));                                                         \
        NLOHMANN_JSON_EXPAND(NLOHMANN_JSON_PASTE(JSON_READ_FIELD, __VA_ARGS__))                              \
    }

// For a record without members of its own: a base to derive from, or a marker.
#define JSON_NO_FIELDS(Type)                                                                                 \
    template <class AnyJson> friend void to_json(AnyJson& json, const Type&)                                 \
    {                                                                                                        \
        json = AnyJson::object();                                                                            \
    }                                                                                                        \
    template <class AnyJson> friend void from_json(const AnyJson&, Type&) { }

#define JSON_WRITE_FIELD(member) WriteJsonField(json, #member, record.member);
#define JSON_READ_FIELD(member) ReadJsonField(json, #member, record.member);

// Any value that the library or a record's JSON_FIELDS can read and write, at a fraction of the time that the
// compiler takes over the library's own choice among them.
template <class T> void ReadJson(const Json& from, T& value);
template <class T> void WriteJson(Json& to, const T& value);
template <class T> T RecordFrom(std::string_view text); // throws for what is no JSON or does not fit
template <class T> std::string RecordText(const T& record, int indent = -1);

template <class AnyJson, class T> void ReadJsonField(const AnyJson& json, const char* name, T& value)
{
    if (auto found = json.find(name); found != json.end() && !found->is_null()) {
        if constexpr (std::is_same_v<AnyJson, Json>)
            ReadJson(*found, value);
        else
            found->get_to(value);
    }
}

template <class AnyJson, class T> void WriteJsonField(AnyJson& json, const char* name, const T& value)
{
    if constexpr (std::is_same_v<AnyJson, Json>)
        WriteJson(json[name], value);
    else
        json[name] = value;
}
