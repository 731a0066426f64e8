#include "events/TimeMergeManager.h"

#include "event_boards/TimeMergeTest.h"
#include "framework/MessageCenter.h"
#include "framework/QVProject.h"
#include "shell/ActivityManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"

using enum TimeMergeManager::GameType;

TEST_F(TimeMergeTest, TheChallengeOpensAfterTheFirstPoint)
{
    ActivityManager calendar { QVProject {}, [] {} }; // without events: they are always open
    settings->openLevel = user.mergeLevel + 1;
    user.timeMergeScore = 1;
    EXPECT_FALSE(TimeMergeManager::IsActive(TimeMerge));
    EXPECT_FALSE(TimeMergeManager::IsActive(TimeMergeChallenge));
    settings->openLevel = user.mergeLevel;
    EXPECT_TRUE(TimeMergeManager::IsActive(TimeMergeChallenge));
    user.timeMergeScore = 0;
    EXPECT_TRUE(TimeMergeManager::IsActive(TimeMerge));
    EXPECT_FALSE(TimeMergeManager::IsActive(TimeMergeChallenge));
}

TEST_F(TimeMergeTest, EachSlotOfTheDayHasItsFreePlay)
{
    Ticks midnight = Clock::LocalNow() / TicksPerDay * TicksPerDay;
    struct Case {
        float interval; // in minutes
        double hour;
        double hoursLeft;
    };
    for (const Case& each : { Case { 240, 13.5, 2.5 }, { 240, 21, 3 }, { 1440, 9, 15 }, { 2000, 9, 15 },
             { 500, 8, 1.0 / 3 }, { 500, 9, 15 }, { 0, 9, 15 } }) {
        SCOPED_TRACE(each.interval);
        midnight += 2 * TicksPerDay;
        settings->freeNormalInterval = each.interval;
        Clock::Shift(midnight + static_cast<Ticks>(each.hour * 3600) * TicksPerSecond - Clock::LocalNow());
        countDowns.RemoveCountDown("FreePlayTimeMerge", CountDownManager::CountDownType::Local);
        for (int frame = 0; frame < 2; ++frame) // the first sees that the clock has jumped
            countDowns.Update();
        TimeMergeManager::SetPlayTime(TimeMerge, 5);
        TimeMergeManager::InitCountDown(TimeMerge);
        EXPECT_EQ(TimeMergeManager::GetPlayTime(TimeMerge), 0);
        EXPECT_NEAR(static_cast<double>(countDowns.GetCountDownTimeSpan(
                        "FreePlayTimeMerge", CountDownManager::CountDownType::Local))
                / TicksPerSecond,
            each.hoursLeft * 3600, 1);

        TimeMergeManager::AddPlayTime(TimeMerge);
        TimeMergeManager::InitCountDown(TimeMerge);
        EXPECT_EQ(TimeMergeManager::GetPlayTime(TimeMerge), 1) << "the same slot";
        Clock::BeginFrame(each.hoursLeft * 3600 + 2);
        countDowns.Update();
        EXPECT_EQ(TimeMergeManager::GetPlayTime(TimeMerge), 0);
        EXPECT_NE(TimeMergeManager::GetTimeStr(TimeMerge), "") << "the next slot";
    }
}

// The save has the plays, each phone its own count-down.
TEST_F(TimeMergeTest, AnotherPhoneForgetsThePlaysOfAnEarlierSlot)
{
    settings->freeNormalInterval = 240;
    TimeMergeManager::InitCountDown(TimeMerge);
    TimeMergeManager::AddPlayTime(TimeMerge);
    Clock::BeginFrame(4 * 3600);
    countDowns.Update(); // the next slot begins
    TimeMergeManager::SetPlayTime(TimeMerge, 1); // the first phone's save arrives
    EXPECT_EQ(TimeMergeManager::GetPlayTime(TimeMerge), 0);
    TimeMergeManager::AddPlayTime(TimeMerge);
    EXPECT_EQ(TimeMergeManager::GetPlayTime(TimeMerge), 1);
}

// As the home screen does it, which hears of a slot's end behind the board of a game that is being played.
TEST_F(TimeMergeTest, ASlotThatBeginsDuringAGameHasOneFreePlay)
{
    settings->freeNormalInterval = settings->freeChallengeInterval = 240;
    const Action refresh = [] {
        for (const auto mode : { TimeMerge, TimeMergeChallenge })
            TimeMergeManager::InitCountDown(mode);
    };
    MessageCenter::AddListener(MessageName::ON_SUBGAMEBOARD_REFRESH, refresh);
    refresh();
    for (const auto mode : { TimeMerge, TimeMergeChallenge })
        TimeMergeManager::AddPlayTime(mode);
    Clock::BeginFrame(4 * 3600);
    countDowns.Update();
    for (const auto mode : { TimeMerge, TimeMergeChallenge }) {
        EXPECT_EQ(TimeMergeManager::GetPlayTime(mode), 0);
        TimeMergeManager::AddPlayTime(mode);
    }
    countDowns.Update();
    refresh();
    MessageCenter::RemoveListener(MessageName::ON_SUBGAMEBOARD_REFRESH, refresh);
    for (const auto mode : { TimeMerge, TimeMergeChallenge })
        EXPECT_EQ(TimeMergeManager::GetPlayTime(mode), 1);
}

TEST_F(GameTest, AStartWithAWrongClockMakesNoRushHourFreeAgain)
{
    const auto playsAfterRestart = [this](Ticks shift) {
        Clock::Shift(shift);
        Stop();
        Start();
        EnterHome();
        Play(2);
        return TimeMergeManager::GetPlayTime(TimeMerge);
    };
    EXPECT_EQ(playsAfterRestart(0), 0);
    TimeMergeManager::AddPlayTime(TimeMerge);
    LocalUser::Current().SaveUserData();
    EXPECT_EQ(playsAfterRestart(-TicksPerDay), 1);
    EXPECT_EQ(playsAfterRestart(TicksPerDay), 1) << "the slot in which he has played";
    EXPECT_EQ(playsAfterRestart(TicksPerDay / 2), 0);
}
