#pragma once

#include "board/BoardTest.h"
#include "shell/GlobalVars.h"
#include "shop/gifts/StartGiftSettingData.h"

// A player at level 10, on a Thursday at noon.
class OfferTest : public BoardTest {
protected:
    OfferTest()
    {
        Clock::UseVirtualTime(DateTime { .year = 2026, .month = 3, .day = 5, .hour = 12 }.ToTicks());
        StartGiftSettingData::Instance->openLevel = 4;
        StartGiftSettingData::Instance->duration = 3 * 3600;
    }
    static void Pass(double hours) { Clock::Shift(static_cast<Ticks>(hours * 3600) * TicksPerSecond); }
};
