#pragma once

#include "engine/core/Action.h"

#include <cstdint>
#include <functional>
#include <vector>

// The game's own clock, which stands still while the game is paused, and callbacks that wait on it:
//     Timer::AddDelayFunc(0.5f, [self = shared_from_this(), this] { … });
// An instance is a stopwatch on that clock.
class Timer {
public:
    enum class TimerEnum { ERunning, EStop };

    // Seconds since the game has loaded its settings.
    static float GetGameTimeSinceStartUp() { return static_cast<float>(currentTime); }
    // The same, but never 0.
    static float GetSysTimeSinceStartUp() { return currentTime == 0 ? 0.2f : GetGameTimeSinceStartUp(); }
    static float DeltaTime() { return deltaTime; }
    static std::int64_t MillisecondNow() { return static_cast<std::int64_t>(currentTime * 1000); }

    // Runs it at once for 0 seconds.
    static void AddDelayFunc(float seconds, Action action);
    // Asks every frame and runs the action when the answer is yes.
    static void AddDelayFunc(std::function<bool()> condition, Action action);
    // Calls `work` every frame until it answers true.
    static void AddIntervalFunc(std::function<bool()> work) { AddDelayFunc(std::move(work), nullptr); }
    static void ClearDelayTask();
    static void Update(float seconds); // every frame

    // --- Stopwatch ---
    void Play() { startTime = MillisecondNow(); }
    void Stop() { startTime = -1; }
    TimerEnum GetState() const { return startTime < 0 ? TimerEnum::EStop : TimerEnum::ERunning; }
    std::int64_t GetTime() const { return MillisecondNow() - startTime; } // milliseconds
    void Adjust(std::int64_t milliseconds) { startTime -= milliseconds; }

private:
    struct DelayAction {
        double dueTime = 0;
        std::function<bool()> condition; // without one, it waits for the due time
        Action action;
        bool IsDue() const { return condition ? condition() : currentTime > dueTime; }
    };

    static inline double currentTime = 0; // after days, a float would stand still
    static inline float deltaTime = 0;
    static inline std::vector<DelayAction> waiting;

    std::int64_t startTime = -1; // -1 while it is stopped
};
