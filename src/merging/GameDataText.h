#pragma once

#include <string>

// A text of the game data by name; empty when it is missing or blank.
std::string GameDataText(const std::string& name);
