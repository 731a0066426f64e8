#include "shell/PaidTime.h"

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
