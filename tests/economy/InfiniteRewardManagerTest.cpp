#include "economy/InfiniteRewardManager.h"

#include "board/BoardTest.h"
#include "economy/InfiniteRewardSettingData.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/purchases/PurchaseManager.h"

#include <optional>

namespace {
class InfiniteRewardManagerTest : public BoardTest {
protected:
    InfiniteRewardManagerTest()
    {
        ModuleSwitch::Instance->InfiniteReward.cloudKey = "Ladder";
        ModuleSwitch::Instance->InfiniteReward.state = true;
        InfiniteRewardSettingData::Instance = std::make_shared<InfiniteRewardSettingData>();
        const auto slot = [](int coins) {
            return InfiniteRewardSettingData::InfiniteReward {
                { { .type = MergeReward::RewardType::Coin, .count = coins } }
            };
        };
        auto& settings = *InfiniteRewardSettingData::Instance;
        settings.configs = { slot(1), slot(2), slot(3), slot(4) };
        for (int code = 0; code < 4; ++code)
            settings.purchaseConfigs.push_back(
                { 40 + code, { slot(100 * code), slot(100 * code + 1), slot(100 * code + 2) } });
        user.coins = 0;
    }
    void Launch(bool isPurchaser)
    {
        DB::SetInt("PurchaseUserTag", isPurchaser ? 1 : 0);
        ladder.reset();
        ladder.emplace();
    }
    // "f1" is free and gives one coin, "a" is for an advert, "$" for money.
    std::string Slots() const
    {
        std::string text;
        for (int i = 0; i < InfiniteRewardManager::SlotCount; ++i) {
            const auto& slot = ladder->GetInfiniteRewardItem(i);
            text += fmt::format("{}{} ",
                slot.IsFreeItem      ? "f"
                    : slot.IsPayItem ? "$"
                                     : "a",
                slot.rewards[0].count);
        }
        return text;
    }
    void Take(int times)
    {
        for (int i = 0; i < times; ++i)
            ladder->TakeReward();
    }

    std::optional<InfiniteRewardManager> ladder;
};
}

TEST_F(InfiniteRewardManagerTest, EachPlayerHasHisLadder)
{
    Launch(false);
    EXPECT_EQ(Slots(), "f1 f2 a3 f4 f1 f2 ");
    Take(2);
    EXPECT_EQ(user.coins, 3);
    EXPECT_EQ(Slots(), "a3 f4 f1 f2 a3 f4 ");

    Launch(true);
    EXPECT_EQ(Slots(), "$2 f100 f101 $102 f200 f201 ");
    Take(13); // the last round comes again and again
    EXPECT_EQ(Slots(), "f300 f301 $302 f300 f301 $302 ");

    // Who has paid before, but is not counted as a purchaser, first has rounds with adverts.
    PurchaseManager::SetTotalPurchase(5);
    DB::SetInt(InfiniteRewardManager::GET_COUNT, 4);
    Launch(false);
    EXPECT_EQ(Slots(), "f1 f2 f0 f1 $2 f100 ");
    PurchaseManager::SetTotalPurchase(0);
}

TEST_F(InfiniteRewardManagerTest, ASaleMovesItsOwnSlotOnly)
{
    Launch(true);
    ladder->OnSold(40); // paid yesterday: today the first slot is another one
    EXPECT_EQ(InfiniteRewardManager::GotRewardCount(), 0);
    Take(2);
    ladder->OnSold(41);
    EXPECT_EQ(InfiniteRewardManager::GotRewardCount(), 2);
    ladder->OnSold(40);
    EXPECT_EQ(Slots(), "f100 f101 $102 f200 f201 $202 ");
    EXPECT_EQ(InfiniteRewardManager::GoodsOf(42)[0].count, 202);
    EXPECT_TRUE(InfiniteRewardManager::GoodsOf(1).empty());
}

TEST_F(InfiniteRewardManagerTest, MidnightBringsNewPresentsWhileTheGameRuns)
{
    Launch(false);
    InfiniteRewardManager::PerDayLogic();
    Take(2);
    const auto wait = [this](double seconds) {
        Wait(seconds);
        countDowns.Update();
    };
    wait(countDowns.TodayTimeRemainingSecond() - 5);
    EXPECT_EQ(Slots(), "a3 f4 f1 f2 a3 f4 ");
    wait(10);
    EXPECT_EQ(Slots(), "f1 f2 a3 f4 f1 f2 ");
    EXPECT_EQ(InfiniteRewardManager::GotRewardCount(), 0);
}

TEST_F(InfiniteRewardManagerTest, TheCountDownGoesToTheMidnightWhereThePlayerIs)
{
    Clock::Shift((countDowns.TodayTimeRemainingSecond() - 3600) * TicksPerSecond); // 23:00
    Launch(false);
    for (const auto& [hours, left] : { std::pair { 0, "1h 0m" }, { -8, "9h 0m" }, { 3, "6h 0m" } }) {
        Clock::Shift(hours * 3600 * TicksPerSecond);
        EXPECT_EQ(InfiniteRewardManager::GetCountDown(), left);
    }
}

TEST_F(InfiniteRewardManagerTest, AnAdvertPaysItsOwnSlotWhateverTheHour)
{
    Launch(false);
    InfiniteRewardManager::PerDayLogic();
    Take(2);
    ladder->OnWatchedAds(ladder->GetInfiniteRewardItem(0));
    EXPECT_EQ(user.coins, 1 + 2 + 3);
    EXPECT_EQ(Slots(), "f4 f1 f2 a3 f4 f1 ");

    Take(3);
    const auto watched = ladder->GetInfiniteRewardItem(0);
    Clock::Shift(TicksPerDay);
    InfiniteRewardManager::PerDayLogic();
    user.coins = 0;
    ladder->OnWatchedAds(watched);
    EXPECT_EQ(user.coins, 3);
    EXPECT_EQ(Slots(), "f1 f2 a3 f4 f1 f2 ") << "today's presents are still there";
    EXPECT_FALSE(InfiniteRewardManager::WatchedAdsToday());
}

TEST_F(InfiniteRewardManagerTest, EachDayBeginsAnewButNoDayTwice)
{
    Launch(false);
    InfiniteRewardManager::PerDayLogic();
    Take(2);
    InfiniteRewardManager::SetPopedToday();
    const auto takenOnNewDay = [](Ticks shift) {
        Clock::Shift(shift);
        InfiniteRewardManager::PerDayLogic();
        return InfiniteRewardManager::GotRewardCount();
    };
    EXPECT_EQ(takenOnNewDay(TicksPerDay), 0);
    EXPECT_FALSE(InfiniteRewardManager::PopedToday());
    EXPECT_EQ(Slots(), "f1 f2 a3 f4 f1 f2 ");
    Take(1);
    EXPECT_EQ(takenOnNewDay(-TicksPerDay), 1);
    EXPECT_EQ(takenOnNewDay(TicksPerDay), 1);
    EXPECT_EQ(takenOnNewDay(TicksPerDay), 0);
}
