#pragma once

#include "engine/core/Clock.h"

#include <string>

// Once every room is furnished, stars buy diamonds: each day for two hours, from the moment the game first
// asks.
class StarExchangeManager {
public:
    StarExchangeManager() = delete;

    static void PerDayLogic();

    static bool IsActive();
    static Ticks EndTick(); // of today's market, which begins with the first call
    static std::string GetTimeString(); // that is left
    static int StarToDiamond(); // the stars that one diamond costs
    static void Exchange(int count); // buys so many diamonds, if the stars suffice

    static bool PopedToday();
    static void OnPopWindow();
};
