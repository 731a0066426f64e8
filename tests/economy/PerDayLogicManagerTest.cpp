#include "economy/PerDayLogicManager.h"
#include "framework/DB.h"
#include "shell/GlobalVars.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

TEST(PerDayLogicManagerTest, AFlagHoldsUntilMidnight)
{
    using Days = PerDayLogicManager;
    const TestFolder folder;
    DB::Open(folder / "save");
    const Ticks shifted = DateTime { .year = 2000, .day = 2 }.ToTicks() - GlobalVars::TimeNow();
    Clock::Shift(shifted);
    EXPECT_EQ(Days::GetToday(), 1);
    EXPECT_FALSE(Days::IsTodayExcuted("a"));
    Days::SetTodayExcute("a");
    DB::Save();
    DB::Open(folder / "save");
    Clock::Shift(TicksPerDay - TicksPerSecond);
    EXPECT_TRUE(Days::IsTodayExcuted("a"));
    EXPECT_FALSE(Days::IsTodayExcuted("b"));
    Days::ClearTodayExcute("a");
    EXPECT_FALSE(Days::IsTodayExcuted("a"));
    Days::SetTodayExcute("a");
    Clock::Shift(TicksPerSecond);
    EXPECT_FALSE(Days::IsTodayExcuted("a"));
    Clock::Shift(-shifted - TicksPerDay);
}
