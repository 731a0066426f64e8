#pragma once

#include "engine/core/Clock.h"

#include <cmath>

// For what is worth doing once a second: above all, to write how much time is left.
class EverySecond {
public:
    // Asked every frame, it is true at once and then each second.
    bool IsDue()
    {
        if (std::abs(Clock::RealTime() - last) < 1)
            return false;
        last = Clock::RealTime();
        return true;
    }
    void StartAnew() { last = Never; }

private:
    static constexpr double Never = -1;
    double last = Never;
};
