#include "engine/core/Clock.h"

#include <chrono>
#include <ctime>

namespace {
using namespace std::chrono;

constexpr Ticks UnixEpoch = 719'162 * TicksPerDay;

double gameTime = 0;
float deltaTime = 0;
float timeScale = 1;
int frameCount = 0;
Ticks shift = 0;

bool isVirtual = false;
double virtualReal = 0;
Ticks virtualUtc = 0;
Ticks virtualLocalOffset = 0;

const steady_clock::time_point started = steady_clock::now();

Ticks SystemUtc()
{
    return UnixEpoch + duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100;
}

Ticks SystemLocalOffset(Ticks utc)
{
    std::time_t seconds = (utc - UnixEpoch) / TicksPerSecond;
    std::tm local {};
    localtime_r(&seconds, &local);
    return local.tm_gmtoff * TicksPerSecond;
}
}

DateTime DateTime::FromTicks(Ticks ticks)
{
    const Ticks days = (ticks >= 0 ? ticks : ticks - TicksPerDay + 1) / TicksPerDay;
    const sys_days date { std::chrono::days { days - UnixEpoch / TicksPerDay } };
    const year_month_day calendar { date };
    const auto seconds = static_cast<int>((ticks - days * TicksPerDay) / TicksPerSecond);

    DateTime result;
    result.year = static_cast<int>(calendar.year());
    result.month = static_cast<int>(static_cast<unsigned>(calendar.month()));
    result.day = static_cast<int>(static_cast<unsigned>(calendar.day()));
    result.hour = seconds / 3600;
    result.minute = seconds / 60 % 60;
    result.second = seconds % 60;
    result.dayOfWeek = static_cast<int>(weekday { date }.c_encoding());
    result.dayOfYear = static_cast<int>((date - sys_days { calendar.year() / 1 / 1 }).count()) + 1;
    return result;
}

Ticks DateTime::ToTicks() const
{
    const sys_days date { std::chrono::year { year } / month / day };
    return UnixEpoch + date.time_since_epoch().count() * TicksPerDay
        + (hour * 3600LL + minute * 60LL + second) * TicksPerSecond;
}

namespace Clock {
float GameTime()
{
    return static_cast<float>(gameTime);
}
float DeltaTime()
{
    return deltaTime;
}
int FrameCount()
{
    return frameCount;
}
float TimeScale()
{
    return timeScale;
}
void SetTimeScale(float scale)
{
    timeScale = scale;
}
bool IsVirtual()
{
    return isVirtual;
}
void Shift(Ticks by)
{
    shift += by;
}

double RealTime()
{
    return isVirtual ? virtualReal : duration<double>(steady_clock::now() - started).count();
}

Ticks UtcNow()
{
    return (isVirtual ? virtualUtc : SystemUtc()) + shift;
}

Ticks LocalNow()
{
    const Ticks utc = UtcNow();
    return utc + (isVirtual ? virtualLocalOffset : SystemLocalOffset(utc));
}

void BeginFrame(double realSeconds)
{
    ++frameCount;
    deltaTime = static_cast<float>(realSeconds) * timeScale;
    gameTime += realSeconds * timeScale;
    if (isVirtual) {
        virtualReal += realSeconds;
        virtualUtc += static_cast<Ticks>(realSeconds * static_cast<double>(TicksPerSecond));
    }
}

void UseVirtualTime(Ticks utcStart, Ticks localOffset)
{
    // After the years that one test lets pass, a float would stand still in the next.
    virtualReal = gameTime = 0;
    isVirtual = true;
    virtualUtc = utcStart;
    virtualLocalOffset = localOffset;
    shift = 0;
}
}
