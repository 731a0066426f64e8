#include "shop/FlashSalesManager.h"

#include "economy/EconomyTest.h"
#include "framework/MessageCenter.h"
#include "shell/MessageName.h"
#include "shop/FlashSalesSettingData.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Result = FlashSalesManager::SaleResult;

namespace {
constexpr const char* Period = "AutoRefreshFlashSaleNew";
constexpr auto Local = CountDownManager::CountDownType::Local;

// The chain offers its groups 4 and 5 up to level 3, and two of each cheap item.
class FlashSalesManagerTest : public EconomyTest {
protected:
    FlashSalesManagerTest()
    {
        FlashSalesSettingData::Instance = std::make_shared<FlashSalesSettingData>();
        FlashSalesSettingData::Instance->valueTime = 4;
        FlashSalesSettingData::Instance->diamondValueTime = 1;
        settings.chainTree[0].flashSaleList
            = { { .idList = { 403, 503 }, .canBuyCounts = { { 0, 2 }, { 4, 1 } } } };
        Merged(4, 3);
        Merged(5, 1);
    }
    ~FlashSalesManagerTest() override
    {
        FlashSalesSettingData::Instance = nullptr;
        FlashSalesManager::Reload();
    }

    static std::vector<int> Shelf()
    {
        std::vector<int> ids;
        for (int slot = 0; slot < FlashSalesManager::SlotCount; ++slot)
            ids.push_back(FlashSalesManager::GetSaleItemId(slot));
        return ids;
    }
    void StartPeriod(int refreshTime)
    {
        FlashSalesSettingData::Instance->refreshTime = refreshTime;
        countDowns.RemoveCountDown(Period, Local);
        countDowns.Update();
        FlashSalesManager::Reload();
    }
    void Pass(double minutes)
    {
        Wait(minutes * 60);
        countDowns.Update();
    }
    static Result Buy(int slot)
    {
        return FlashSalesManager::Sell(
            slot, FlashSalesManager::GetSaleItemId(slot), FlashSalesManager::GetCost(slot));
    }
};
}

TEST_F(FlashSalesManagerTest, WhatTheOrdersWantLiesInFront)
{
    AddOrder(1, { 405, 504 });
    for (int run = 0; run < 20; ++run) {
        FlashSalesManager::Reload();
        FlashSalesManager::RefreshRandomItemGroup();
        const std::vector<int> shelf = Shelf();
        EXPECT_THAT((std::vector { shelf[0], shelf[3] }), UnorderedElementsAre(403, 501));
    }
    board->AddRewardItem(MergeReward::Item(403), false, "Test"); // the player has it already
    FlashSalesManager::RefreshRandomItemGroup();
    EXPECT_THAT((std::vector { Shelf()[0], Shelf()[3] }), UnorderedElementsAre(402, 501));
}

TEST_F(FlashSalesManagerTest, TheRestComesFromThePlayersChains)
{
    for (int run = 0; run < 20; ++run) {
        FlashSalesManager::Reload();
        FlashSalesManager::RefreshRandomItemGroup();
        std::vector<int> shelf = Shelf();
        EXPECT_EQ(std::ranges::count(shelf, -1), 2); // each chain comes twice at most
        std::erase(shelf, -1);
        for (const int group : { 4, 5 })
            EXPECT_EQ(std::ranges::count_if(shelf, [=](int id) { return id / 100 == group; }), 2);
        std::ranges::sort(shelf);
        EXPECT_EQ(std::ranges::unique(shelf).size(), 0u);
    }
}

TEST_F(FlashSalesManagerTest, ItIsFilledAtFixedTimesAndOnceEach)
{
    Clock::Shift(12 * 3600 * TicksPerSecond - Clock::LocalNow() % TicksPerDay + TicksPerDay); // noon
    Pass(0);
    Pass(120);
    for (const auto& [refreshTime, minutes] :
        { std::pair { 720, 600 }, { 60, 60 }, { 0, 600 }, { 500, 600 }, { 300, 60 } }) {
        StartPeriod(refreshTime);
        EXPECT_EQ(countDowns.GetCountDownTimeSpan(Period, Local) / TicksPerSecond / 60, minutes)
            << refreshTime;
    }

    StartPeriod(60);
    std::vector<std::vector<int>> told;
    const Action listener([&] { told.push_back(Shelf()); });
    MessageCenter::AddListener(MessageName::ON_FLASHSALE_REFRESH, listener);
    Pass(59);
    EXPECT_TRUE(told.empty());
    Pass(2);
    FlashSalesManager::GetCountDownStr();
    EXPECT_THAT(told, ElementsAre(Shelf()));
    Pass(60);
    EXPECT_EQ(told.size(), 2u);
    MessageCenter::RemoveListener(MessageName::ON_FLASHSALE_REFRESH, listener);
}

TEST_F(FlashSalesManagerTest, AnItemIsSoldForWhatThePlayerWasShown)
{
    AddOrder(1, { 405, 504 });
    user.coins = user.diamond = 10'000;
    FlashSalesManager::Reload();
    FlashSalesManager::RefreshRandomItemGroup();
    const int mergeId = FlashSalesManager::GetSaleItemId(0), cost = FlashSalesManager::GetCost(0);
    EXPECT_EQ(FlashSalesManager::Sell(0, mergeId, cost - 1), Result::Changed);
    EXPECT_EQ(FlashSalesManager::Sell(0, mergeId + 1, cost), Result::Changed);
    EXPECT_EQ(user.coins, 10'000);
    EXPECT_EQ(board->GetRewardItemCount(), 0);

    EXPECT_EQ(Buy(0), Result::Sold);
    EXPECT_EQ(user.coins, 10'000 - cost);
    EXPECT_TRUE(board->HasRewardItem(mergeId));
    while (Buy(0) == Result::Sold) { }
    const int left = user.coins;
    EXPECT_EQ(FlashSalesManager::Sell(0, mergeId, cost), Result::Changed); // the last one is gone
    EXPECT_EQ(user.coins, left);

    user.diamond = FlashSalesManager::GetCost(3) - 1;
    const int items = board->GetRewardItemCount();
    EXPECT_EQ(Buy(3), Result::TooExpensive);
    EXPECT_EQ(board->GetRewardItemCount(), items);
    EXPECT_EQ(user.diamond, FlashSalesManager::GetCost(3) - 1);
}

TEST_F(FlashSalesManagerTest, NothingIsFree)
{
    FlashSalesSettingData::Instance->valueTime = FlashSalesSettingData::Instance->diamondValueTime = 0;
    FlashSalesManager::Reload();
    EXPECT_EQ(FlashSalesManager::GetCoinCost(400), 1);
    EXPECT_EQ(FlashSalesManager::GetDiamondCost(400), 1);
    EXPECT_EQ(FlashSalesManager::GetRefreshCost(), 1);
}

// Both places of an order's item can hold the same one.
TEST_F(FlashSalesManagerTest, AnItemIsSoldFromWhereSomeAreLeft)
{
    Merged(4, 0);
    settings.chainTree[0].flashSaleList = { { .idList = { 400 } } };
    AddOrder(1, { 400 });
    FlashSalesManager::Reload();
    FlashSalesManager::RefreshRandomItemGroup();
    EXPECT_THAT(Shelf(), ElementsAre(400, -1, -1, 400, -1, -1));
    EXPECT_EQ(FlashSalesManager::GetSaleItemCostType(400), MergeReward::RewardType::Coin);
    EXPECT_EQ(Buy(0), Result::Sold);
    EXPECT_TRUE(FlashSalesManager::HasCollectItem(400));
    EXPECT_EQ(FlashSalesManager::GetSaleItemCostType(400), MergeReward::RewardType::Diamond);
    EXPECT_EQ(Buy(FlashSalesManager::GetSlot(400)), Result::Sold);
    EXPECT_FALSE(FlashSalesManager::HasCollectItem(400));
}

TEST_F(FlashSalesManagerTest, TheShelfOutlivesTheProgram)
{
    FlashSalesManager::Reload();
    Buy(0);
    Buy(0);
    const std::vector<int> shelf = Shelf();
    EXPECT_EQ(shelf[0], -1);
    FlashSalesManager::Reload();
    EXPECT_EQ(Shelf(), shelf);
    EXPECT_TRUE(FlashSalesManager::GetSale(0)); // sold out, not empty

    for (const char* broken : { "", "{", R"({"normalItem":[{"item":400,"count":2}]})",
             R"({"normalItem":[{"item":99999,"count":2},{},{},{},{},{}]})" }) {
        DB::SetString("FsUserDataKey", broken);
        FlashSalesManager::Reload();
        EXPECT_EQ(std::ranges::count(Shelf(), -1), 2) << broken;
    }
}
