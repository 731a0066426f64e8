/*
 * Count downs run here against a virtual clock, so that hours and days pass within a test. Wait
 * lets game time pass as a single frame and updates the manager, while Clock::Shift moves the
 * clock with no frame in between, as when the game is closed or the clock is set by hand. Launch
 * puts a new manager in place of the old one, and it knows just what it loads from the stored
 * preferences. Callbacks are not stored, so a test registers them again after Launch.
 */
#include "framework/CountDownManager.h"

#include "engine/files/Preferences.h"
#include "support/TestFolder.h"

#include <gmock/gmock.h>
#include <optional>

namespace {

constexpr auto Local = CountDownManager::CountDownType::Local;
constexpr auto Utc = CountDownManager::CountDownType::LocalUTC;

class CountDownManagerTest : public testing::Test {
protected:
    // The clock and the preferences have to be ready before Launch, because the new manager loads
    // at once.
    CountDownManagerTest()
    {
        Clock::UseVirtualTime(
            DateTime { .year = 2024, .month = 5, .day = 1 }.ToTicks(), 2 * 3600 * TicksPerSecond);
        Preferences::Open(folder / "preferences");
        Launch();
    }
    void Launch()
    {
        manager.reset();
        manager.emplace();
        manager->Load();
    }
    void Wait(double seconds)
    {
        Clock::BeginFrame(seconds);
        manager->Update();
    }
    void CountEnds(const char* key)
    {
        manager->OnComplete(key, Local, [this] { ++ends; });
    }

    TestFolder folder;
    std::optional<CountDownManager> manager;
    int ends = 0;
};

TEST_F(CountDownManagerTest, EndsOnceAndIsGone)
{
    CountEnds("Energy");
    manager->StartCountDown("Energy", 10, Local);
    manager->StartCountDown("Energy", 20, Utc);
    // 10 seconds leave exactly 0, which does not count as ended. The next second goes below 0 and
    // ends it, and the one after shows that the callback is not repeated. The Utc count down of
    // the same key is separate and has 20 - 12 = 8 seconds left.
    Wait(10);
    EXPECT_TRUE(manager->HasCountDown("Energy", Local)); // exactly nothing left
    EXPECT_EQ(ends, 0);
    Wait(1);
    Wait(1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(manager->HasCountDown("Energy", Local));
    EXPECT_EQ(manager->GetCountDownTimeSpan("Energy", Utc), 8 * TicksPerSecond);
    EXPECT_EQ(manager->GetCountDownStandardStr("Energy", Local), "00:00:00");
    EXPECT_THROW(manager->StartCountDown("A_B", 1, Local), std::invalid_argument);
}

TEST_F(CountDownManagerTest, GoesOnWhileTheGameIsClosed)
{
    manager->StartCountDown("Short", 60, Local);
    manager->StartCountDown("Long", 7200, Utc);
    Wait(2);
    Clock::Shift(600 * TicksPerSecond);
    Launch();
    // Short ran out during the 600 seconds, but it stays until an update has reported it, so a
    // callback registered only now still hears of it. Long has lost 2 + 600 + 2 = 604 seconds.
    CountEnds("Short");
    EXPECT_TRUE(manager->HasCountDown("Short", Local));
    Wait(2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(manager->GetCountDownTimeSpan("Long", Utc), (7200 - 604) * TicksPerSecond);

    // What has ended does not come back, also when it was the last one.
    manager->RemoveCountDown("Long", Utc);
    Wait(2);
    Wait(2);
    Launch();
    EXPECT_FALSE(manager->HasCountDown("Long", Utc));
    EXPECT_FALSE(manager->HasCountDown("Short", Local));
}

TEST_F(CountDownManagerTest, TakesNoLongerWhenTheClockIsSetBack)
{
    CountEnds("Energy");
    manager->StartCountDown("Energy", 100, Local);
    Wait(10);
    Clock::Shift(-365 * TicksPerDay);
    // The frame in which the clock jumps back takes nothing off here: 90 seconds are left, not 80,
    // and no year is added.
    Wait(10);
    EXPECT_EQ(manager->GetCountDownTimeSpan("Energy", Local), 90 * TicksPerSecond);
    Clock::Shift(-365 * TicksPerDay);
    Launch();
    Wait(10);
    Clock::Shift(60 * TicksPerSecond);
    Launch(); // it went on meanwhile
    // 10 seconds of play and 60 while closed are taken from the 90, so at most 20 are left and the
    // 25 below end it.
    EXPECT_LE(manager->GetCountDownTimeSpan("Energy", Local), 20 * TicksPerSecond);
    CountEnds("Energy");
    Wait(25);
    EXPECT_EQ(ends, 1);
}

TEST_F(CountDownManagerTest, AClockThatIsWrongForAMomentChangesNothing)
{
    CountEnds("Offer");
    manager->StartCountDown("Offer", 7200, Local);
    Wait(1);
    // Each turn has three frames of one second, which makes 1 + 2 * 3 = 7 seconds before the long
    // wait and 607 after it. The 400 days count in neither direction.
    for (const int days : { 400, -400 }) {
        Clock::Shift(days * TicksPerDay);
        Wait(1);
        Clock::Shift(-days * TicksPerDay);
        Wait(1);
        Wait(1);
    }
    // It may be behind for longer, too.
    Clock::Shift(-TicksPerDay);
    for (int i = 0; i < 10; ++i)
        Wait(60);
    EXPECT_EQ(manager->GetCountDownTimeSpan("Offer", Local), (7200 - 607) * TicksPerSecond);
    Clock::Shift(TicksPerDay);
    Wait(1);
    Wait(1);
    EXPECT_EQ(manager->GetCountDownTimeSpan("Offer", Local), (7200 - 609) * TicksPerSecond);
    EXPECT_EQ(ends, 0);
}

TEST_F(CountDownManagerTest, RunsOnWhenItIsStartedAgain)
{
    bool existedInCallback = false;
    manager->OnComplete("Ladder", Local, [&] {
        ++ends;
        existedInCallback = manager->HasCountDown("Ladder", Local);
        // The count down still exists while its callback runs, so the update must not remove the
        // one started here once the callback returns. The second after it leaves 99 of 100.
        manager->StartCountDown("Ladder", 100, Local);
    });
    manager->StartCountDown("Ladder", 5, Local);
    Wait(6);
    Wait(1);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(existedInCallback);
    EXPECT_EQ(manager->GetCountDownTimeSpan("Ladder", Local), 99 * TicksPerSecond);

    manager->RemoveCountDown("Ladder", Local);
    // Started in the same frame in which the old one was removed, so the next update must not take
    // the new one for the removed one.
    manager->StartCountDown("Ladder", 50, Local);
    Wait(1);
    EXPECT_TRUE(manager->HasCountDown("Ladder", Local));
}

TEST_F(CountDownManagerTest, ACallbackThatThrowsRepeatsNothing)
{
    CountEnds("First");
    manager->OnComplete("Second", Local, [] { throw std::runtime_error("broken"); });
    CountEnds("Third");
    for (const char* key : { "First", "Second", "Third" })
        manager->StartCountDown(key, 1, Local);
    // All three end in this one update. It stops at the exception of Second with one end counted,
    // and the later updates report just the one that is still open.
    EXPECT_ANY_THROW(Wait(2));
    EXPECT_EQ(ends, 1);
    Wait(1);
    Wait(1);
    EXPECT_EQ(ends, 2);
}

TEST_F(CountDownManagerTest, KeepsATextUntilItChanges)
{
    manager->StartCountDown("Offer", 3 * 3600 + 7 * 60 + 30, Local);
    Wait(0);
    EXPECT_EQ(manager->GetCountDownStandardStr("Offer", Local), "3h 7m");
    // 3:07:30 becomes 3:07:10, which reads the same, and after 20 more seconds 3:06:50, which does
    // not.
    Wait(20);
    EXPECT_EQ(manager->GetCountDownStandardStr("Offer", Local), "3h 7m");
    Wait(20);
    EXPECT_EQ(manager->GetCountDownStandardStr("Offer", Local), "3h 6m");
    manager->StartCountDown("Offer", 249, Local);
    // No update lies between the start and this call, so starting again has to discard the kept
    // text. 249 seconds are 4 * 60 + 9.
    EXPECT_EQ(manager->GetCountDownStandardStr("Offer", Local), "04:09");
    EXPECT_EQ(manager->GetCountDownExtendStr("Other", 90 * TicksPerSecond), "01:30");
}

// While the player is away, the game's own time stands still.
TEST_F(CountDownManagerTest, ATextIsRightForWhoComesBackTheNextDay)
{
    manager->StartCountDown("Event", 3 * 86'400 + 5 * 3600 + 1800, Local);
    Wait(0);
    EXPECT_EQ(manager->GetCountDownStandardStr("Event", Local), "3d 5h");
    Clock::Shift(TicksPerDay);
    Wait(0);
    Wait(0);
    EXPECT_EQ(manager->GetCountDownStandardStr("Event", Local), "2d 5h");
}

}
