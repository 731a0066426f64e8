#pragma once

#include <string_view>

// Opens a window that the game does not have yet: it logs its name, and nothing else happens.
void OpenPlannedWindow(std::string_view windowName);
