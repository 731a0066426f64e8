#include "events/UIInfiniteReward.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/InfiniteRewardSettingData.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

class UIInfiniteRewardTest : public GameTest { };

// Who pays gets what he saw: a moment after midnight, the first slot is a free one again.
TEST_F(UIInfiniteRewardTest, NobodyPaysForAFreePresentAtMidnight)
{
    Start();
    EnterHome();
    LocalUser::Current().mergeLevel = InfiniteRewardSettingData::Instance->openLevel;
    DB::SetInt("PurchaseUserTag", 1);
    GameBundleManager::OpenPackedBundles();
    InfiniteRewardManager::Instance()->OnInit();
    for (int slot = 0; slot < 2; ++slot)
        InfiniteRewardManager::Instance()->TakeReward();
    const auto buy = [this] {
        Scene::Find("Reward0")->FindDeep("PayBtn")->Get<Button>()->Click();
        return PlayUntil(2, [] { return IsShown("UIStoreSheet"); });
    };
    CurrentUI().Pop<UIInfiniteReward>();
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIInfiniteReward"); }));
    Play(3); // the store opens
    Clock::Shift(TicksPerDay);
    InfiniteRewardManager::PerDayLogic();
    EXPECT_FALSE(buy());
    EXPECT_FALSE(Scene::Find("Reward0")->FindDeep("PayBtn")->IsActive());

    for (int slot = 0; slot < 2; ++slot)
        InfiniteRewardManager::Instance()->TakeReward();
    Play(1.5);
    EXPECT_TRUE(buy());
}
