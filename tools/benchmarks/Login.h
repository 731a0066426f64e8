#pragma once

#include <string_view>

// Starts the game with outside services that are "usual", "silent", "refused" or "slow", and tells after how
// many seconds the player can log in.
void MeasureLogin(std::string_view services);
