/*
 * Walks through tables of game starts on given days and checks when PaidTime sees a new day. Each
 * table has its own save, and each row builds on those before it.
 */
#include "shell/PaidTime.h"
#include "framework/DB.h"
#include "support/TestFolder.h"

#include <gtest/gtest.h>

namespace {
// What somebody finds who starts the game on that day, and whether he takes it.
struct Start {
    int day;
    bool isNew;
    int taken;
    bool takes = false;
};

void Play(std::initializer_list<Start> starts)
{
    const TestFolder folder;
    DB::Open(folder / "save");
    for (int number = 0; const auto& [day, isNew, taken, takes] : starts) {
        SCOPED_TRACE(fmt::format("start {} on day {}", ++number, day));
        Clock::UseVirtualTime(DateTime { .year = 2026 }.ToTicks() + day * TicksPerDay + TicksPerDay / 2);
        // IsNewDay just asks, while BeginsDay also marks the day and sets the listed keys back to
        // 0.
        EXPECT_EQ(PaidTime::IsNewDay("Asked"), isNew);
        if (takes)
            PaidTime::BeginsDay("Asked");
        EXPECT_EQ(PaidTime::BeginsDay("Day", { "Taken" }), isNew);
        EXPECT_EQ(DB::GetInt("Taken"), taken);
        DB::SetInt("Taken", taken + takes);
    }
}
}

TEST(PaidTimeTest, AWrongClockNeitherPaysADayTwiceNorTakesOne)
{
    // After day 130 a clock at 100 brings nothing, but 101 counts as new again.
    Play({
        { 90, true, 0, true },
        { 99, true, 0, true },
        { 100, true, 0, true },
        { 91, false, 1 }, // the battery was empty
        { 100, false, 1 },
        { 130, true, 0, true },
        { 100, false, 1 },
        { 101, true, 0, true },
        { 102, true, 0, true },
        { 101, false, 1 }, // flown west
        { 102, false, 1 },
        { 130, false, 1 },
        { 160, true, 0 },
        { 131, true, 0 },
    });
}

TEST(PaidTimeTest, AClockThatWasWrongFromTheBeginningKeepsNobodyWaiting)
{
    // The wrong day 900 costs one day of waiting, not 800.
    Play({ { 900, true, 0, true }, { 100, false, 1 }, { 101, true, 0, true }, { 102, true, 0 } });
}
