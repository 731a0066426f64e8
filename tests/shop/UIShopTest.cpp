#include "shop/UIShop.h"

#include "board/MergeTaskManager.h"
#include "board_panels/UIGetMoreHeart.h"
#include "board_panels/UIMergeItemInfo.h"
#include "economy/DailyRewardManager.h"
#include "engine/text/Text.h"
#include "engine/widgets/ScrollView.h"
#include "framework/App.h"
#include "framework/CountDownManager.h"
#include "framework/MessageCenter.h"
#include "merging/MergeDataManager.h"
#include "sdk/outside/local/UIAdvert.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shop/FlashSalesManager.h"
#include "shop/ShopSettingData.h"
#include "ui/StateUI.h"

namespace {
class UIShopTest : public GameTest {
protected:
    ~UIShopTest() override { GlobalVars::isDiscountUser = false; }

    // On the board, for a player to whom all of it is open.
    void OpenShop()
    {
        Start();
        EnterBoard();
        LocalUser::Current().mergeLevel = 12;
        LocalUser::Current().coins = LocalUser::Current().diamond = 1000;
        shop = &CurrentUI().Pop<UIShop>();
        Play(1);
    }
    Ref<Node> Part(std::string_view section, std::string_view part) const
    {
        return shop->Transform()->FindDeep(section)->FindDeep(part);
    }
    void Click(std::string_view section, std::string_view button)
    {
        Part(section, button)->Get<Button>()->Click();
        Play(1);
    }
    int SeenPackages() const
    {
        int seen = 0;
        for (const auto& section : shop->Transform()->FindDeep("Content")->Children())
            seen += section->Name() == "PackageItem(Clone)" && section->IsActive();
        return seen;
    }

    UIShop* shop = nullptr;
};
}

TEST_F(UIShopTest, PresentsAreFreeOnceADay)
{
    OpenShop();
    MergeLogic& board = *MergeLogic::Instance();
    Click("DailyDeals", "FreePackBtn");
    EXPECT_TRUE(board.HasRewardItem(DailyRewardManager::Pack));
    EXPECT_FALSE(Part("DailyDeals", "FreePackBtn")->IsActive());
    EXPECT_TRUE(Part("DailyDeals", "EnergyFreeBtn")->IsActive());

    Part("DailyDeals", "FreePackBtn")
        ->Get<Button>()
        ->Click(); // as a second view would that is not up to date
    DailyRewardManager::GetPack(true);
    EXPECT_EQ(board.GetRewardItemCount(), 1);
    Clock::Shift(TicksPerDay);
    App::Instance()->RefreshAppLanuchInfo();
    DailyRewardManager::GetPack(true);
    EXPECT_EQ(board.GetRewardItemCount(), 2);
    Clock::Shift(-TicksPerDay);
    App::Instance()->RefreshAppLanuchInfo();
    DailyRewardManager::GetPack(true);
    EXPECT_EQ(board.GetRewardItemCount(), 2) << "the clock was set back";
}

TEST_F(UIShopTest, WhoWaitsForMidnightGetsTheNewPresents)
{
    OpenShop();
    Click("DailyDeals", "FreePackBtn");
    ASSERT_FALSE(Part("DailyDeals", "FreePackBtn")->IsActive());
    Clock::Shift((CountDownManager::Instance()->TodayTimeRemainingSecond() - 3) * TicksPerSecond);
    Play(1.5);
    EXPECT_FALSE(Part("DailyDeals", "FreePackBtn")->IsActive());
    Play(4);
    Click("DailyDeals", "FreePackBtn");
    EXPECT_EQ(MergeLogic::Instance()->GetRewardItemCount(), 2);

    for (const int days : { 1, -1 }) { // the clock was ahead for a while
        Clock::Shift(days * TicksPerDay);
        Play(2);
        EXPECT_EQ(Part("DailyDeals", "FreePackBtn")->IsActive(), days > 0);
    }
}

TEST_F(UIShopTest, TappingAPresentTwiceShowsNoAdvert)
{
    OpenShop();
    Part("DailyDeals", "FreePackBtn")->Get<Button>()->Click();
    Click("DailyDeals", "PackAdsBtn");
    EXPECT_FALSE(CurrentUI().IsActive<UIAdvert>());
    Play(0.5);
    Click("DailyDeals", "PackAdsBtn");
    EXPECT_TRUE(CurrentUI().IsActive<UIAdvert>());
}

TEST_F(UIShopTest, CoinsCostTheirDiamonds)
{
    OpenShop();
    LocalUser& user = LocalUser::Current();
    const auto& row = ShopSettingData::Instance->CoinItems[1];
    Click("CoinItem2", "BuyBtn");
    EXPECT_EQ(user.coins, 1000 + row.coinCount);
    EXPECT_EQ(user.diamond, 1000 - row.diamondCount);
    user.diamond = row.diamondCount - 1;
    Click("CoinItem2", "BuyBtn");
    EXPECT_EQ(user.coins, 1000 + row.coinCount);
    EXPECT_EQ(user.diamond, row.diamondCount - 1);
}

TEST_F(UIShopTest, TheShelfSellsWhatItShows)
{
    OpenShop();
    LocalUser& user = LocalUser::Current();
    const auto price = [&] { return std::stoi(Part("Item1", "Text")->Get<Text>()->Value()); };
    Click("FlashSales", "RefreshBtn");
    EXPECT_EQ(user.diamond, 1000 - FlashSalesManager::GetRefreshCost());
    const int mergeId = FlashSalesManager::GetSaleItemId(0);
    Click("Item1", "BuyBtn");
    EXPECT_TRUE(MergeLogic::Instance()->HasRewardItem(mergeId));
    EXPECT_EQ(user.coins, 1000 - price());

    user.coins = price() - 1;
    Click("Item1", "BuyBtn");
    EXPECT_EQ(user.coins, price() - 1);
    EXPECT_EQ(MergeLogic::Instance()->GetRewardItemCount(), 1);
}

TEST_F(UIShopTest, TheListKeepsItsPlaceUntilItIsOpenedAgain)
{
    OpenShop();
    const auto list = Part("UIShopView", "ScrollView")->Get<ScrollView>();
    const auto place = [&] { return list->Content()->AnchoredPosition().y; };
    const float top = place();
    EXPECT_EQ(SeenPackages(), 2);
    Click("MoreOffersItem", "BtnMoreOffers");
    EXPECT_EQ(SeenPackages(), 3);
    EXPECT_FALSE(Part("Content", "MoreOffersItem")->IsActive());

    list->SetNormalizedPosition({ 0, 0.5f });
    const float middle = place();
    EXPECT_NE(middle, top);
    Click("Item1", "InfoBtn"); // leads away and back
    CurrentUI().ClosePop();
    Play(1);
    EXPECT_TRUE(IsShown("UIShop"));
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH); // something was bought
    Play(0.1);
    EXPECT_NEAR(place(), middle, 1);

    CurrentUI().ClosePop();
    Play(1);
    CurrentUI().Pop<UIShop>();
    Play(1);
    EXPECT_NEAR(place(), top, 1);
    EXPECT_EQ(SeenPackages(), 2);
}

TEST_F(UIShopTest, AGiftThatWasBoughtIsShownAndGoneFromAllShelves)
{
    OpenShop();
    Click("NoviceGift", "BuyBtn");
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
    GameTest::Click("StoreBuyBtn");
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UINewItem"); }));
    EXPECT_GT(LocalUser::Current().diamond, 1000);
    CurrentUI().ClosePop();
    Play(1);
    EXPECT_TRUE(IsShown("UIShop"));
    EXPECT_FALSE(Part("Content", "NoviceGift")->IsActive());

    auto& noEnergy = CurrentUI().Pop<UIGetMoreHeart>();
    EXPECT_FALSE(noEnergy.Transform()->FindDeep("NoviceGift")->IsActive());
    EXPECT_TRUE(noEnergy.Transform()->FindDeep("PackageItem")->IsActive());
}

TEST_F(UIShopTest, WhatIsSoldOutOrOverIsNotThere)
{
    GlobalVars::isDiscountUser = true;
    OpenShop();
    EXPECT_TRUE(Part("Content", "DiscountTab")->IsActive());
    EXPECT_TRUE(Part("Content", "NoviceGift")->IsActive());
    GlobalVars::isDiscountUser = false; // by a purchase
    MessageCenter::SendMessage(MessageName::ON_DISCOUNT_CHANGE);
    DB::SetInt("BuyCountShop_Package_Novice", 1);
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    EXPECT_FALSE(Part("Content", "DiscountTab")->IsActive());
    EXPECT_FALSE(Part("Content", "NoviceGift")->IsActive());
}

TEST_F(UIShopTest, LeadsBackToTheItemForWhichItWasOpened)
{
    Start();
    EnterBoard();
    auto& info = CurrentUI().Get<UIMergeItemInfo>();
    const auto click = [this, &info](std::string_view cell, std::string_view button) {
        info.Transform()->FindDeep(cell)->FindDeep(button)->Get<Button>()->Click();
        Play(1);
    };
    const auto isProducer = [&info] { return info.Transform()->FindDeep("ContainsListView")->IsActive(); };
    const auto [group, level] = MergeDataManager::ParseMergeId(
        MergeTaskManager::Instance()->GetCurrentTasks().front()->collects.front().mergeId);
    info.SetItem(group, level, true, true);
    CurrentUI().Pop<UIMergeItemInfo>();
    Play(1);
    click("From1", "ButtonInfo");
    EXPECT_TRUE(isProducer());
    click("BtnView", "BtnFlashSale");
    ASSERT_TRUE(CurrentUI().IsActive<UIShop>());

    // The shop explains items of its own meanwhile, and each of them has its own way back.
    for (int times = 0; times < 2; ++times) {
        info.SetItem(group, level + 1, true, false);
        CurrentUI().PopSub<UIMergeItemInfo>();
        Play(1);
        EXPECT_FALSE(info.Transform()->FindDeep("ButtonBack")->IsActive());
        click("From1", "ButtonInfo");
        info.TriggerBackKey();
        Play(1);
        ASSERT_TRUE(CurrentUI().IsActive<UIShop>());
    }
    CurrentUI().ClosePop();
    Play(1);
    ASSERT_TRUE(info.Activite());
    EXPECT_TRUE(isProducer());
    click("Panel", "ButtonBack");
    EXPECT_FALSE(isProducer());
    EXPECT_FALSE(info.Transform()->FindDeep("ButtonBack")->IsActive());
}
