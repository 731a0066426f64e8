#pragma once

#include "engine/core/Clock.h"

#include <fmt/format.h>
#include <string>

// A point in time as reports write it: 2026-03-01 12:00:00.250.
inline std::string TimeText(Ticks time)
{
    const DateTime t = DateTime::FromTicks(time);
    return fmt::format("{:04}-{:02}-{:02} {:02}:{:02}:{:02}.{:03}", t.year, t.month, t.day, t.hour, t.minute,
        t.second, time / (TicksPerSecond / 1000) % 1000);
}
