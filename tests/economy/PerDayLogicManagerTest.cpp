#include "economy/PerDayLogicManager.h"
#include "engine/core/Clock.h"
#include "framework/DB.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

TEST(PerDayLogicManagerTest, AFlagHoldsUntilMidnight)
{
    using Days = PerDayLogicManager;
    const TestFolder folder;
    DB::Open(folder / "save");
    Clock::UseVirtualTime(DateTime { .year = 2000, .day = 2 }.ToTicks());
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
}
