#pragma once

#include "engine/core/Json.h"

#include <nlohmann/json.hpp>

// Whether a text would overflow the stack of whoever reads, copies or writes it as JSON. Says so in the log.
bool IsNestedTooDeeply(std::string_view json);

// All JSON is read here, be it from a file, a save or a server: what is nested too deeply is none. For text that is
// no JSON it throws, or answers a discarded value. The parser is compiled once, for Json and nlohmann::json.
template <class AnyJson = Json>
AnyJson ParseJson(std::string_view text, bool mayThrow = true, bool hasComments = false);

// The same for the way back. Text that is no UTF-8 gets a question mark in its place.
template <class AnyJson> std::string JsonText(const AnyJson& json, int indent = -1);

// The elements of a list. Throws for anything else.
const Json::array_t& JsonList(const Json& json);
