#pragma once

#include <cstdint>

// A count of 100 ns since the first midnight of year 1: how the game stores points in time.
using Ticks = std::int64_t;
constexpr Ticks TicksPerSecond = 10'000'000;
constexpr Ticks TicksPerDay = TicksPerSecond * 86'400;

// A calendar date and time of day, taken apart.
struct DateTime {
    int year = 1, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0;
    int dayOfWeek = 1; // Sunday is 0
    int dayOfYear = 1; // 1 January is 1

    static DateTime FromTicks(Ticks ticks);
    Ticks ToTicks() const;
};

// Every time the program knows. Nothing else asks the system, so tools and tests can set them all.
namespace Clock {
// Seconds of game time: scaled, still while the application is paused, constant within a frame.
float GameTime();
// The last frame's share of game time.
float DeltaTime();
// Seconds since the program started. They go on during a pause.
double RealTime();
int FrameCount();

Ticks UtcNow();
Ticks LocalNow();

float TimeScale();
void SetTimeScale(float scale);

// Steps game time and frame count; the engine calls it once a frame with the real seconds that passed.
void BeginFrame(double realSeconds);

// Virtual time for tools and tests: from now on all clocks move only by BeginFrame and Shift.
void UseVirtualTime(Ticks utcStart, Ticks localOffset = 0);
bool IsVirtual();
// Moves the wall clock alone, as a player does in his phone's settings.
void Shift(Ticks by);
}
