#pragma once

#include "engine/core/Clock.h"

#include <string>

// Extra stars for orders: one on the days of the event, and one with the paid battle pass.
class ExtraStarManager {
public:
    ExtraStarManager() = delete;

    static bool IsActive(); // the player is far enough
    static bool IsTimeActive(); // and today is one of the event's days
    static bool IsBpActive();
    static int AddCount(); // for each star reward
    static std::string GetTimeStr(); // until the day is over

private:
    static inline Ticks endTick = 0; // of the last such day; 0 before the first one
};
