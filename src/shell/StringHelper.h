#pragma once

#include "engine/core/Clock.h"

#include <string>
#include <string_view>
#include <vector>

// Texts for what is left of a time, and lists of numbers as texts.
namespace StringHelper {
// "1 day", "2d 5h", "03:07:00".
std::string GetTimeCountDownString(Ticks span);
// "1 day", "2d 5h", "3h 7m", "00:59".
std::string GetTimeCountDownHideSescondString(Ticks span);
// "03h 07m", "05m 09s". Nothing is left of a time that is over.
std::string GetShortCountDownString(Ticks span);
// "1h2m5s", without the parts that are 0 and without days.
std::string GetDurationString(int seconds);

// "3,4,5"; "0" for an empty list.
std::string TransArrayIntToString(const std::vector<int>& numbers);
// Always `count` numbers: the missing ones are 0, and all are when the text is broken.
std::vector<int> TransStringToIntArray(std::string_view text, int count);

std::string GetChineseSingleNumber(int number); // from 1 to 9; "" for others
std::string GetChineseNumber(int number); // from 1 to 999; "" for others
}
