#include "shop/ShopManager.h"
#include "common_ui/UIMessageBox.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartConfig.h"
#include "engine/input/Input.h"
#include "engine/text/Text.h"
#include "events/battle_pass/BattlePassManager.h"
#include "sdk/outside/OutsideServices.h"
#include "sdk/outside/local/LocalStore.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/DiscountSettingData.h"
#include "shop/purchases/PurchaseSetting.h"

#include <cmath>

namespace {
using Answer = LocalStore::Answer;

class ShopManagerTest : public GameTest {
protected:
    ~ShopManagerTest() override { OutsideServices::Make = OutsideServices::Local; }

    void Begin()
    {
        Start();
        EnterHome();
        Play(2); // the store opens, too
    }
    void BuyPackage()
    {
        const auto& package = ShopSettingData::Instance->noviceGiftItem;
        ShopManager::BuyItem(package, "NoviceGift", [this] {
            ++shown;
            GameRewardManager::Instance()->Finished();
        });
    }
    void Tap(const char* button)
    {
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
        Click(button);
        Play(3);
    }
    static std::string BoxTitle()
    {
        const Node& box = *UIMessageBox::Get().Transform();
        return IsShown("UIMessageBox") ? box.FindDeep("TextTitle")->Get<Text>()->Value() : "";
    }
    static int Diamonds() { return LocalUser::Current().diamond; }
    static int DiamondsOfPackage()
    {
        return ShopSettingData::Instance->noviceGiftItem.contents.mergeRewards.at(0).count;
    }

    int shown = 0;
};

int Cents(int purchaseCode, bool isDiscountUser)
{
    const auto* product = isDiscountUser ? DiscountSettingData::GetPurchaseItem(purchaseCode)
                                         : PurchaseSetting::Instance->GetPurchaseItem(purchaseCode);
    return static_cast<int>(std::lround(product->price * 100));
}

// What the rows of diamonds give for so much money, the largest ones first.
int DiamondsFor(int cents, bool isDiscountUser)
{
    int diamonds = 0;
    const auto& rows = ShopSettingData::Instance->DiamondItems;
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        const int price = Cents(row->purchaseCode, isDiscountUser);
        diamonds += cents / price * row->diamondCount;
        cents %= price;
    }
    return diamonds;
}

// With energy at the price of a refill. Items come on top.
int WorthInDiamonds(const std::vector<MergeReward>& goods)
{
    const auto& refill = HeartConfig::Instance->priceGroup.front();
    int diamonds = 0;
    for (const MergeReward& reward : goods)
        if (reward.type == MergeReward::RewardType::Diamond)
            diamonds += reward.count;
        else if (reward.type == MergeReward::RewardType::Heart)
            diamonds += reward.count * refill.price / refill.count;
    return diamonds;
}
}

TEST_F(ShopManagerTest, WhoPaysGetsTheGoodsAndWhoDoesNotIsToldWhy)
{
    Begin();
    const int before = Diamonds();
    BuyPackage();
    Tap("StoreCancelBtn");
    EXPECT_EQ(BoxTitle(), "Maybe later");
    Click("ButtonCenter");
    Play(1);
    BuyPackage();
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
    Input::PressKey(Key::Back);
    Play(3);
    EXPECT_EQ(BoxTitle(), "Maybe later");
    LocalStore::SetAnswer(Answer::Declines);
    BuyPackage();
    Tap("StoreBuyBtn");
    EXPECT_EQ(BoxTitle(), "That did not work");
    EXPECT_EQ(Diamonds(), before);
    EXPECT_EQ(shown, 0);

    LocalStore::SetAnswer(Answer::Twice);
    BuyPackage();
    Tap("StoreBuyBtn");
    EXPECT_FALSE(IsShown("UIWaitting"));
    EXPECT_EQ(Diamonds(), before + DiamondsOfPackage());
    EXPECT_EQ(shown, 1);
    EXPECT_TRUE(ShopSettingData::Instance->noviceGiftItem.LimitCheck());
    EXPECT_TRUE(LocalStore::Ledger().back().isConfirmed);
}

TEST_F(ShopManagerTest, APurchaseThatComesWithTheNextStartIsShownAndCounted)
{
    Begin();
    const int before = Diamonds();
    LocalStore::SetAnswer(Answer::AfterRestart);
    BuyPackage();
    Tap("StoreBuyBtn");
    EXPECT_TRUE(IsShown("UIWaitting"));
    Stop();
    Begin();
    EXPECT_TRUE(PlayUntil(5, [] { return IsShown("UINewItem"); }));
    EXPECT_EQ(Diamonds(), before + DiamondsOfPackage());
    EXPECT_EQ(shown, 0);
    EXPECT_TRUE(ShopSettingData::Instance->noviceGiftItem.LimitCheck());
}

TEST_F(ShopManagerTest, WhatCanBeHadOnlyOnceIsNotSoldWhileItIsOnItsWay)
{
    Begin();
    LocalStore::SetAnswer(Answer::AfterRestart);
    BuyPackage();
    Tap("StoreBuyBtn");
    Play(61);
    EXPECT_EQ(BoxTitle(), "On its way");
    Click("ButtonCenter");
    Play(1);
    BuyPackage();
    Play(1);
    EXPECT_EQ(BoxTitle(), "On its way");
    EXPECT_FALSE(IsShown("UIStoreSheet"));
    EXPECT_EQ(LocalStore::Ledger().size(), 1);
}

// As for a purchase from before the game was installed anew.
TEST_F(ShopManagerTest, EveryProductIsGivenAlsoWhenOnlyItsNameIsKnown)
{
    Begin();
    for (const auto& product : PurchaseSetting::Instance->GooglePlay) {
        PurchaseOrder order;
        order.purchaseId = product.purchaseId;
        ShopManager::OnRefillOrder(order);
        const int before = Diamonds();
        EXPECT_TRUE(ShopManager::Give(order)) << product.name;
        const auto paid
            = std::ranges::find(order.gives, MergeReward::RewardType::Diamond, &MergeReward::type);
        if (paid != order.gives.end())
            EXPECT_EQ(Diamonds(), before + paid->count) << product.name;
    }
}

// All but the golden ticket, which pays off later.
TEST_F(ShopManagerTest, AnOfferIsWorthTheDiamondsThatItsPriceBuysOtherwise)
{
    Begin();
    for (const auto& product : PurchaseSetting::Instance->GooglePlay) {
        PurchaseOrder order;
        order.purchaseId = product.purchaseId;
        ShopManager::OnRefillOrder(order);
        if (product.code >= 1000 || product.code == BattlePassManager::PurchaseCode || order.gives.empty())
            continue;
        for (const bool isDiscountUser : { false, true })
            EXPECT_GE(WorthInDiamonds(order.gives),
                DiamondsFor(Cents(product.code, isDiscountUser), isDiscountUser))
                << product.name << (isDiscountUser ? " with a discount" : "");
    }
}

TEST_F(ShopManagerTest, WithoutAStoreNothingIsForSale)
{
    OutsideServices::Make = [] {
        OutsideServices services = OutsideServices::Local();
        services.store = nullptr;
        return services;
    };
    Begin();
    BuyPackage();
    Play(1);
    EXPECT_EQ(BoxTitle(), "No store here");
    EXPECT_FALSE(IsShown("UIWaitting"));
}
