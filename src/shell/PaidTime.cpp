#include "shell/PaidTime.h"

#include "framework/SavedRecord.h"
#include "shell/GlobalVars.h"

namespace {
constexpr int DaysOfWeek = 7;

struct Day {
    Ticks date = 0;
    std::vector<int> numbers;
    JSON_FIELDS(Day, date, numbers)

    bool IsPaid() const { return numbers.empty() || std::ranges::count(numbers, 0) < std::ssize(numbers); }
};

// A new day begins only if it may.
bool CheckDay(
    std::string_view key, std::initializer_list<std::string_view> numbers, Ticks today, bool mayBegin)
{
    Day day { .date = DB::GetLong(key) };
    if (day.date == today)
        return false;
    for (const std::string_view number : numbers)
        day.numbers.push_back(DB::GetInt(number));
    const std::string othersKey = std::string(key) + "_Others";
    PaidTime::OtherDays<Day> others;
    ReadSaved(othersKey, others);
    const bool isNew = TakeToday(day, others, &Day::date, today);
    if (isNew && !mayBegin)
        return true;
    day.numbers.resize(numbers.size());
    for (auto value = day.numbers.begin(); const std::string_view number : numbers)
        DB::SetInt(number, *value++);
    DB::SetLong(key, day.date);
    DB::SetString(othersKey, RecordText(others));
    return isNew;
}
}

Ticks PaidTime::StartOfDay()
{
    const Ticks now = GlobalVars::TimeNow();
    return now - now % TicksPerDay;
}

Ticks PaidTime::EndOfWeek()
{
    const int sinceMonday = (DateTime::FromTicks(GlobalVars::TimeNow()).dayOfWeek + 6) % DaysOfWeek;
    return StartOfDay() + (DaysOfWeek - sinceMonday) * TicksPerDay;
}

bool PaidTime::BeginsDay(std::string_view key, std::initializer_list<std::string_view> numbers, Ticks today)
{
    return CheckDay(key, numbers, today, true);
}

bool PaidTime::IsNewDay(std::string_view key)
{
    return CheckDay(key, {}, StartOfDay(), false);
}
