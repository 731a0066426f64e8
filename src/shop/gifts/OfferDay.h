#pragma once

#include <string>
#include <string_view>

// Offers that come anew each day by the player's own clock, also while the game runs past midnight.

// True once on each calendar day, which is kept under that name.
bool BeginsNewDay(std::string_view dayKey);
// The time that is left today.
std::string TimeUntilTomorrow();
// "1/2 today"
std::string LeftToday(int left, int limit);
