#include "events/week_challenge/WeekChallengeManager.h"

#include "board/BoardTest.h"
#include "common_ui/MapPopManager.h"

#include <gmock/gmock.h>
#include <optional>

using testing::ElementsAre;
using enum WeekChallengeSettingData::ChallengeType;
using ChallengeItem = WeekChallengeSettingData::ChallengeItem;
using RewardType = MergeReward::RewardType;

namespace {
constexpr int Wednesday = 3, Thursday = 4; // the test begins on a Wednesday at 22:13

MergeRewards Coins(int count)
{
    return { { { .type = RewardType::Coin, .count = count } } };
}

class WeekChallengeManagerTest : public BoardTest {
protected:
    WeekChallengeManagerTest()
    {
        ModuleSwitch::Instance->WeekChallenge.cloudKey = "Week";
        ModuleSwitch::Instance->WeekChallenge.state = true;
        auto& settings = *WeekChallengeSettingData::Instance;
        settings.weekConfig.weekRewards = { { 1, 5, Coins(1000) }, { 2, 12, Coins(2000) } };
        for (const int day : { Wednesday, Thursday })
            settings.dayConfig.push_back({ .dayOfWeek = day,
                .ladder1 = { { DoMerge, 3, Coins(1), 2 }, { GetStar, 10, Coins(10), 2 } },
                .ladder2 = { { DoMerge, 4, Coins(100), 8 }, { FinishTask, 1, Coins(7), 1 } },
                .dailyReward = { { { .type = RewardType::Diamond, .count = 9 } } } });
        user.coins = 0;
        board->HideMergeArea(false, nullptr);
        Launch();
    }
    ~WeekChallengeManagerTest() override { MapPopManager::Clear(); }
    void Launch()
    {
        week.reset();
        week.emplace();
    }
    void Merge(int times)
    {
        for (int i = 0; i < times; ++i)
            week->OnMergeItem();
    }
    void FinishFirstLadder()
    {
        Merge(3);
        user.AddStar(10, "Test", false);
    }
    void NextDay()
    {
        Clock::Shift(TicksPerDay);
        week->CheckEnd();
    }

    std::optional<WeekChallengeManager> week;
};
}

TEST_F(WeekChallengeManagerTest, ChallengesPayOnceAndOpenTheNextLadder)
{
    Merge(2);
    EXPECT_EQ(user.coins, 0);
    Merge(1);
    EXPECT_EQ(user.coins, 1);
    EXPECT_THAT(week->dayData.finishIndex, ElementsAre(0));
    EXPECT_FALSE(week->CanGetDailyReward());

    // The last of the first ladder: 4 coins of the week, not yet enough for its first gift. What opens then and
    // is fulfilled already waits for nothing.
    Merge(1);
    user.AddStar(10, "Test", false);
    EXPECT_TRUE(week->CanGetDailyReward());
    EXPECT_EQ(user.coins, 1 + 10 + 100 + 1000 + 2000); // its 8 coins pass both gifts of the week
    EXPECT_TRUE(week->CollectedAllWeekGift());
    EXPECT_THAT(week->weekData.collectedReward, ElementsAre(1, 2));
    EXPECT_EQ(week->GetLastWeekChallenge(1), nullptr);

    week->OnFinishTask();
    EXPECT_TRUE(week->GetPlayingTask().empty());
    EXPECT_EQ(week->GetFinishedTask().size(), 4);
    EXPECT_EQ(week->weekData.weekCoin, 12); // no more once all is paid
}

TEST_F(WeekChallengeManagerTest, ProgressOutlivesTheGameAndItsClaimIsPaidOnce)
{
    Merge(2);
    Launch();
    EXPECT_EQ(week->dayData.mergeCount, 2);
    FinishFirstLadder();
    week->GetDailyChallengeRewrad();
    week->GetDailyChallengeRewrad();
    Launch();
    week->GetDailyChallengeRewrad();
    EXPECT_EQ(user.diamond, 100 + 9);
}

TEST_F(WeekChallengeManagerTest, HarderDaysAskForFewerStarsAndOrders)
{
    week->dayData.difficultyTime = 2.5f;
    EXPECT_EQ(week->GetNeedCount({ GetStar, 10 }), 4);
    EXPECT_EQ(week->GetNeedCount({ FinishTask, 11 }), 5);
    EXPECT_EQ(week->GetNeedCount({ DoMerge, 10 }), 10);
    user.AddStar(4, "Test", false);
    EXPECT_EQ(user.coins, 10);
}

TEST_F(WeekChallengeManagerTest, APresentThatWasNotTakenComesWhenItsDayIsOver)
{
    FinishFirstLadder();
    const int coins = week->weekData.weekCoin;
    Clock::Shift(3 * TicksPerDay); // the game was closed
    Launch();
    EXPECT_TRUE(week->dayData.isFirstLadder);
    EXPECT_EQ(week->weekData.weekCoin, coins);
    ASSERT_TRUE(WeekChallengeManager::HasLateReward());
    Launch();
    WeekChallengeManager::GetLateReward();
    WeekChallengeManager::GetLateReward();
    EXPECT_EQ(user.diamond, 100 + 9);
    EXPECT_FALSE(WeekChallengeManager::HasLateReward());
}

TEST_F(WeekChallengeManagerTest, TheWeekEndsWithSunday)
{
    Merge(3);
    for (int day = 0; day < 4; ++day)
        NextDay();
    EXPECT_EQ(week->weekData.weekCoin, 2); // on Sunday
    NextDay();
    EXPECT_EQ(week->weekData.weekCoin, 0);
    EXPECT_EQ(DateTime::FromTicks(week->weekData.endTick).dayOfWeek, 1);
}

// Midnight comes between two looks at the clock; then the player sets it back, and on again.
TEST_F(WeekChallengeManagerTest, TheClockNeitherPaysTwiceNorTakesAnythingAway)
{
    Merge(2);
    Clock::Shift(TicksPerDay);
    Merge(1); // counts for the new day
    EXPECT_EQ(user.coins, 0);
    Merge(2);
    EXPECT_EQ(user.coins, 1);
    for (const Ticks by : { -TicksPerDay, TicksPerDay, -TicksPerDay / 2 }) {
        Clock::Shift(by);
        Launch();
        Merge(3);
        EXPECT_THAT(week->dayData.finishIndex, ElementsAre(0));
    }
    EXPECT_EQ(user.coins, 1);

    // A clock that was wrong by years keeps nobody waiting.
    Clock::Shift(903 * TicksPerDay);
    Launch();
    Merge(3);
    Clock::Shift(-903 * TicksPerDay);
    Launch();
    EXPECT_THAT(week->dayData.finishIndex, ElementsAre(0));
    NextDay();
    EXPECT_TRUE(week->dayData.finishIndex.empty());
    EXPECT_LE(week->weekData.endTick, Clock::LocalNow() + 7 * TicksPerDay);
}

TEST_F(WeekChallengeManagerTest, AStartWithAWrongClockLeavesDayAndWeekAsTheyAre)
{
    FinishFirstLadder();
    Merge(1); // and the first one of the second
    const int coins = user.coins, weekCoins = week->weekData.weekCoin;
    for (const int days : { -9, 1, 9 }) {
        SCOPED_TRACE(days);
        for (const int way : { days, -days }) {
            Clock::Shift(way * TicksPerDay);
            Launch();
        }
        FinishFirstLadder();
        EXPECT_EQ(user.coins, coins);
        EXPECT_EQ(week->weekData.weekCoin, weekCoins);
    }
    week->GetDailyChallengeRewrad();
    WeekChallengeManager::GetLateReward();
    EXPECT_EQ(user.diamond, 100 + 9);
}

TEST_F(WeekChallengeManagerTest, AnotherSaveBringsItsOwnWeek)
{
    Merge(3);
    DB::DeleteKey("WeekChallengeDayData");
    DB::SetString("WeekChallengeWeekData", "{broken");
    week->Init();
    EXPECT_EQ(week->dayData.mergeCount, 0);
    EXPECT_EQ(week->weekData.weekCoin, 0);
}

TEST_F(WeekChallengeManagerTest, StarsOfAnOlderVersionCountAsOrdersOnce)
{
    DB::DeleteKey("UpgradeNoStarTask");
    week->dayData.starCount = 12;
    DB::SetString("WeekChallengeDayData", RecordText(week->dayData));
    Launch();
    Launch();
    EXPECT_EQ(week->dayData.taskCount, 3);
}
