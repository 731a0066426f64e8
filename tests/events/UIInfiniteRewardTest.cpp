#include "events/UIInfiniteReward.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/InfiniteRewardSettingData.h"
#include "sdk/outside/local/LocalStore.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

class UIInfiniteRewardTest : public GameTest {
protected:
    // Its first slot costs money.
    void OpenScarf()
    {
        Start();
        EnterHome();
        LocalUser::Current().mergeLevel = InfiniteRewardSettingData::Instance->openLevel;
        DB::SetInt("PurchaseUserTag", 1);
        GameBundleManager::OpenPackedBundles();
        InfiniteRewardManager::Instance()->OnInit();
        TakeFreeOnes();
        CurrentUI().Pop<UIInfiniteReward>();
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIInfiniteReward"); }));
        Play(3); // the store opens
    }
    static void TakeFreeOnes()
    {
        for (int slot = 0; slot < 2; ++slot)
            InfiniteRewardManager::Instance()->TakeReward();
    }
    bool StoreAsksToPay()
    {
        Scene::Find("Reward0")->FindDeep("PayBtn")->Get<Button>()->Click();
        return PlayUntil(2, [] { return IsShown("UIStoreSheet"); });
    }
};

// Who pays gets what he saw: a moment after midnight, the first slot is a free one again.
TEST_F(UIInfiniteRewardTest, NobodyPaysForAFreePresentAtMidnight)
{
    OpenScarf();
    Clock::Shift(TicksPerDay);
    InfiniteRewardManager::PerDayLogic();
    EXPECT_FALSE(StoreAsksToPay());
    EXPECT_FALSE(Scene::Find("Reward0")->FindDeep("PayBtn")->IsActive());

    TakeFreeOnes();
    Play(1.5);
    EXPECT_TRUE(StoreAsksToPay());
}

TEST_F(UIInfiniteRewardTest, WhatIsPaidForLateIsNotPaidForTwice)
{
    OpenScarf();
    LocalStore::SetAnswer(LocalStore::Answer::Late);
    ASSERT_TRUE(StoreAsksToPay());
    Click("StoreBuyBtn");
    ASSERT_TRUE(PlayUntil(90, [] { return IsShown("UIMessageBox"); }));
    Play(30); // the money has gone, and the goods wait until the scarf is closed
    Click("ButtonCenter");
    Play(1);
    EXPECT_FALSE(StoreAsksToPay());
    Click("ButtonCenter");
    Play(1);

    const int before = LocalUser::Current().diamond;
    CurrentUI().ClosePop();
    EXPECT_TRUE(PlayUntil(5, [&] { return LocalUser::Current().diamond > before; }));
    EXPECT_EQ(InfiniteRewardManager::GotRewardCount(), 3);
}
