#include "shell/PaidTime.h"

#include "framework/DB.h"
#include "shell/GlobalVars.h"

namespace {
constexpr int DaysOfWeek = 7;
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

bool PaidTime::IsWronglyDated(Ticks start)
{
    return start > GlobalVars::TimeNow() + DaysOfWeek * TicksPerDay;
}

bool PaidTime::BeginsDay(std::string_view key)
{
    const Ticks today = StartOfDay(), last = DB::GetLong(key);
    if (last < today || IsWronglyDated(last))
        DB::SetLong(key, today);
    return last < today;
}
