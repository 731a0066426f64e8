#pragma once

#include "engine/core/Json.h"

#include <nlohmann/json.hpp>

// Whether a text would overflow the stack of whoever reads, copies or writes it as JSON. Says so in the log.
bool IsNestedTooDeeply(std::string_view json);

// All JSON is read here, be it from a file, a save or a server: what is nested too deeply is none. For text that is
// no JSON it throws, or answers a discarded value.
template <class AnyJson = Json>
AnyJson ParseJson(std::string_view text, bool mayThrow = true, bool hasComments = false)
{
    return AnyJson::parse(IsNestedTooDeeply(text) ? "" : text, nullptr, mayThrow, hasComments);
}
