#include "board/BoardTest.h"
#include "economy/HeartConfig.h"

namespace {
constexpr auto Local = CountDownManager::CountDownType::Local;

class HeartManagerTest : public BoardTest {
protected:
    HeartManagerTest() { HeartManager::LoadHeart(); }
    ~HeartManagerTest() override { HeartManager::LoadedHeart = false; }

    void Play(double seconds, double frame = 1)
    {
        for (double time = 0; time < seconds; time += frame) {
            Wait(frame);
            countDowns.Update();
            HeartManager::Update();
        }
    }
    // The game is closed without saving anything more, and started again later.
    void Relaunch(double secondsLater)
    {
        Wait(secondsLater);
        countDowns.OnComplete(HeartManager::KEY_HEART_COUNTDOWN, Local, nullptr);
        countDowns.Update();
        HeartManager::LoadHeart();
    }
    // As older versions did.
    void Store(int energy, double secondsUntilFull)
    {
        DB::SetInt("HeartCount", energy);
        DB::DeleteKey("HeartRefillsSince");
        countDowns.StartCountDown(HeartManager::KEY_FULL_COUNTDOWN, secondsUntilFull, Local);
        Relaunch(0);
    }
};
}

TEST_F(HeartManagerTest, RefillsWhilePlayingAndWhileClosed)
{
    EXPECT_EQ(HeartManager::heartCount, 100);
    HeartManager::UseHeart("MainGame", 10, true);
    Play(95);
    EXPECT_EQ(HeartManager::heartCount, 91);
    Play(190);
    EXPECT_EQ(HeartManager::heartCount, 93);
    EXPECT_EQ(DB::GetInt("HeartCount"), 93);
    Relaunch(180);
    EXPECT_EQ(HeartManager::heartCount, 95);
    Relaunch(3600);
    EXPECT_EQ(HeartManager::heartCount, 100);
    Play(200);
    EXPECT_EQ(HeartManager::heartCount, 100);

    Store(30, 2650);
    EXPECT_EQ(HeartManager::heartCount, 70);
}

// The paid battle pass gave a higher capacity; now it is over. And energy that was spent after the last save
// is there again, like all else.
TEST_F(HeartManagerTest, ALoadNeverTakesEnergyAway)
{
    for (const int energy : { 60, 5 }) {
        Store(energy, (150 - energy) * 90);
        EXPECT_EQ(HeartManager::heartCount, energy);
        EXPECT_EQ(HeartManager::GetFullHeartTime(), (100 - energy) * 90);
    }
    Store(130, 20 * 90);
    EXPECT_EQ(HeartManager::heartCount, 130);
    EXPECT_EQ(HeartManager::GetFullHeartTime(), 0);
}

TEST_F(HeartManagerTest, WhatCameAfterTheLastSaveIsGoneAfterAKill)
{
    HeartManager::UseHeart("MainGame", 97, true);
    Play(10);
    for (const int energy : { 100, 12 }) {
        HeartManager::AddHeart(energy, "Buy", true);
        Play(2);
        Relaunch(1);
        EXPECT_EQ(HeartManager::heartCount, 3);
    }
    Relaunch(180);
    EXPECT_EQ(HeartManager::heartCount, 5);
}

TEST_F(HeartManagerTest, WhatHasRefilledOfTheNextOneIsKept)
{
    HeartManager::UseHeart("MainGame", 50, true);
    Play(80);
    HeartManager::UseHeart("MainGame", 1, true);
    HeartManager::AddHeart(2, "Ads", true);
    Play(4);
    Relaunch(10);
    EXPECT_EQ(HeartManager::heartCount, 52);
    Relaunch(10);
    EXPECT_EQ(HeartManager::heartCount, 52);
    Play(80);
    EXPECT_EQ(HeartManager::heartCount, 53);
}

TEST_F(HeartManagerTest, AllRefillsWhileTheGameLiesInTheBackground)
{
    HeartManager::UseHeart("MainGame", 50, true);
    Play(5);
    for (const int energy : { 70, 90 }) {
        Relaunch(1);
        Play(5);
        Wait(20 * 90);
        Play(2);
        EXPECT_EQ(HeartManager::heartCount, energy);
    }
}

TEST_F(HeartManagerTest, PresentsGoAboveTheCapacity)
{
    HeartManager::UseHeart("MainGame", 10, true);
    HeartManager::AddHeart(40, "Ads", true);
    EXPECT_EQ(HeartManager::heartCount, 130);
    Play(200);
    EXPECT_EQ(HeartManager::heartCount, 130);
    EXPECT_FALSE(countDowns.HasCountDown(HeartManager::KEY_FULL_COUNTDOWN, Local));

    HeartManager::AddHeart(0, "Ads", true);
    HeartManager::UseHeart("MainGame", -5, true);
    EXPECT_EQ(HeartManager::heartCount, 130);
    EXPECT_FALSE(HeartManager::CanUseHeart(131));
}

TEST_F(HeartManagerTest, InfiniteEnergyIsFreeAndAddsUp)
{
    MergeBaseSettingData::Instance->infiniteEnergyDuration = 600;
    HeartManager::StartInfiniteEnergy();
    Play(300, 100);
    HeartManager::StartInfiniteEnergy();
    HeartManager::UseHeart("MainGame", 30, true);
    EXPECT_TRUE(HeartManager::CanUseHeart(1000));
    Play(800, 100);
    EXPECT_TRUE(HeartManager::HasInfiniteEnergy());
    Play(200, 100);
    EXPECT_FALSE(HeartManager::CanUseHeart(1000));
    EXPECT_EQ(HeartManager::heartCount, 100);

    MergeBaseSettingData::Instance->infiniteEnergyDuration = 2'000'000'000;
    HeartManager::StartInfiniteEnergy();
    HeartManager::StartInfiniteEnergy();
    Play(2);
    EXPECT_TRUE(HeartManager::HasInfiniteEnergy());
}

TEST_F(HeartManagerTest, EachPurchaseOfADayCostsMoreUntilTheLastRow)
{
    HeartConfig::Instance->priceGroup = { { 10, 100 }, { 20, 100 }, { 50, 90 } };
    std::vector<int> prices;
    for (int purchase = 0; purchase < 5; ++purchase) {
        prices.push_back(HeartManager::GetBuyPrice());
        HeartManager::OnBuyHeart();
    }
    EXPECT_EQ(prices, (std::vector { 10, 20, 50, 50, 50 }));
    EXPECT_EQ(HeartManager::GetBuyGetCount(), 90);
    HeartManager::OnWatchAds();
    EXPECT_EQ(HeartManager::GetAdsLogicPoint(), "AddHeartDouble");
    HeartManager::PerDayLogic();
    EXPECT_EQ(HeartManager::GetBuyPrice(), 10);
    EXPECT_EQ(HeartManager::GetAdsLogicPoint(), "AddHeart");
}

TEST_F(HeartManagerTest, ARemoteSettingOfNoSecondsBreaksNothing)
{
    HeartManager::UseHeart("MainGame", 10, true);
    HeartConfig::Instance->interval = 0;
    Play(5);
    Relaunch(5);
    EXPECT_EQ(HeartManager::heartCount, 100);
}

TEST_F(HeartManagerTest, AnySettingsGoTogetherWithAnySave)
{
    constexpr int Much = 2'000'000'000;
    constexpr int Refilled = 12; // at most, with one each second
    for (const int capacity : { 100, Much, -Much })
        for (const int energy : { 1, Much }) {
            HeartConfig::Instance->maxCount = capacity;
            HeartConfig::Instance->interval = Much;
            HeartManager::heartCount = energy;
            HeartManager::Save();
            Relaunch(0);
            EXPECT_NEAR(HeartManager::heartCount, energy, Refilled);
            HeartManager::UseHeart("MainGame", energy, true);
            Play(2);
            EXPECT_NEAR(HeartManager::heartCount, 0, Refilled);
        }
}
