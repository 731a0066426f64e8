#pragma once

#include <string_view>

// Opens the first event window that wants to be seen once the player has leafed through a celebration. False
// when there is none.
bool PopDueEventWindow();
