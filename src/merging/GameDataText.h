#pragma once

#include <string>
#include <string_view>

// A table of the game data, as text. Throws the complaint when it is missing or blank: the game would take what a
// save has for outdated, and forget it.
std::string GameDataText(const std::string& name, std::string_view complaint = "missing or damaged");
