#pragma once

#include <string_view>

// The first event window that wants to be seen once the player has leafed through a celebration; empty for
// none.
std::string_view DueEventWindow();
