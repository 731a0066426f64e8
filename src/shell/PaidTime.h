#pragma once

#include "engine/core/Clock.h"

#include <string_view>

// For what is paid once a day or a week, whatever the player does to his clock.
namespace PaidTime {
// The last midnight, and the one that ends the week, at the start of the next Monday.
Ticks StartOfDay();
Ticks EndOfWeek();

// When the clock is set back, a record lies in the future. It holds until its time comes again, so that
// nothing is paid twice. One that lies more than a week ahead was written by a clock that was wrong: it is to
// be dated anew, with all that it tells, so that nobody waits for years.
bool IsWronglyDated(Ticks start);

// True once on each new day. The save keeps the last one under that key.
bool BeginsDay(std::string_view key);
}
