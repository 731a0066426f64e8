#include "shop/purchases/SubscribeManager.h"
#include "engine/widgets/Button.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"

namespace {
class SubscribeManagerTest : public GameTest {
protected:
    void Begin()
    {
        Start();
        EnterHome();
        Play(2); // the store opens, too
    }
};
}

TEST_F(SubscribeManagerTest, ASubscriberGetsAPresentEveryDay)
{
    constexpr int Present = 20;
    const auto diamonds = [] { return LocalUser::Current().diamond; };
    Begin();
    const int before = diamonds();
    EXPECT_FALSE(SubscribeManager::NeedSendDailyReward());
    SubscribeManager::BuySubscribe();
    ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIStoreSheet"); }));
    Click("StoreBuyBtn");
    EXPECT_TRUE(PlayUntil(5, [] { return IsShown("UINewItem"); }));
    EXPECT_EQ(diamonds(), before + Present);
    EXPECT_TRUE(SubscribeManager::CanUseAddStepDiscount());
    SubscribeManager::UseAddStepDiscount();
    EXPECT_FALSE(SubscribeManager::CanUseAddStepDiscount());

    Stop();
    Begin();
    Play(10);
    EXPECT_EQ(diamonds(), before + Present) << "on the same day";
    Stop();
    Clock::Shift(TicksPerDay);
    Start();
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UILogin"); }));
    Play(0.5);
    Click("BtnLogin");
    EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UINewItem"); }));
    EXPECT_EQ(diamonds(), before + 2 * Present);
    EXPECT_TRUE(SubscribeManager::CanUseAddStepDiscount());
    SubscribeManager::BuySubscribe();
    Play(1);
    EXPECT_FALSE(IsShown("UIStoreSheet"));
    Clock::Shift(-TicksPerDay);
    EXPECT_FALSE(SubscribeManager::NeedSendDailyReward()) << "the same day again";
}
