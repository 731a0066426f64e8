#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Json.h"

#include <algorithm>
#include <initializer_list>
#include <string_view>
#include <vector>

// For what is paid once a day or a week, whatever the phone's clock says. Each day has a record of what was paid,
// and keeps it when another one begins. So a clock that was wrong for a while, ahead or behind, finds the day as it
// was left: nothing is paid twice, and nothing is lost.
namespace PaidTime {
// The last midnight, and the one that ends the week, at the start of the next Monday.
Ticks StartOfDay();
Ticks EndOfWeek();

// True once on each new day. The save keeps the last one under that key, and with it what some numbers were. Those
// of a new day are 0. What comes several times a day tells by `today` which of them it is.
bool BeginsDay(
    std::string_view key, std::initializer_list<std::string_view> numbers = {}, Ticks today = StartOfDay());
// Whether it would begin, for what is only paid when somebody asks.
bool IsNewDay(std::string_view key);

// The same for records of any kind: what is known of other days than the present one.
template <class Record> struct OtherDays {
    std::vector<Record> records;
    Ticks waitsSince = 0; // the day on which the clock was last behind them
    JSON_FIELDS(OtherDays, records, waitsSince)
};
// Puts today's record in the place of the present one. `date` is the member that tells them apart, and `today` what
// it is now. True when the day is new, and with it the record.
template <class Record>
bool TakeToday(Record& present, OtherDays<Record>& others, Ticks Record::*date, Ticks today)
{
    constexpr std::size_t MostRemembered = 7;
    if (present.*date == today)
        return false;
    auto& records = others.records;
    const auto isBefore = [&](const Record& other) { return other.*date < today; };
    const auto known = std::ranges::find(records, today, date);
    const bool isKnown = known != records.end();
    // Between the last two days comes one when the clock was ahead for a while.
    const bool isNew = !isKnown
        && (isBefore(present) || (!records.empty() && isBefore(records.back()))
            || (others.waitsSince != 0 && others.waitsSince < today));
    // Before both, either the clock is wrong, or it was until now. When another day comes like this, it was.
    if (!isKnown && !isNew) {
        others.waitsSince = today;
        return false;
    }
    // Who has been paid for tomorrow goes on there: after a flight to the west, his yesterday is over.
    if (isKnown && present.*date == today + TicksPerDay && present.IsPaid())
        return false;

    Record next = isKnown ? *known : Record {};
    next.*date = today;
    if (isKnown)
        records.erase(known);
    if (present.*date != 0)
        records.push_back(std::move(present));
    if (records.size() > MostRemembered)
        records.erase(std::ranges::min_element(records, {}, date));
    others.waitsSince = 0;
    present = std::move(next);
    return isNew;
}
}
