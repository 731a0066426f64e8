#pragma once

#include "engine/core/Clock.h"

#include <algorithm>

// The time to wait after the server has refused something: twice as long each time, until it agrees.
class GrowingPause {
public:
    void Grow()
    {
        seconds = std::clamp(seconds * 2, Shortest, Longest);
        end = Clock::GameTime() + seconds;
    }
    void Reset() { seconds = end = 0; }
    bool IsOver() const { return Clock::GameTime() >= end; }

private:
    static constexpr float Shortest = 5, Longest = 1800;
    float seconds = 0, end = 0;
};
