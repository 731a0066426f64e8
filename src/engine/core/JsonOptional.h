#pragma once

#include "engine/core/Json.h"

// For records with an optional member, which is written only when it is there.
template <class AnyJson, class T>
void ReadJsonField(const AnyJson& json, const char* name, std::optional<T>& value)
{
    if (const auto found = json.find(name); found != json.end() && !found->is_null())
        ReadJsonField(json, name, value.emplace());
}

template <class AnyJson, class T>
void WriteJsonField(AnyJson& json, const char* name, const std::optional<T>& value)
{
    if (value)
        WriteJsonField(json, name, *value);
}
