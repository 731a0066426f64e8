#include "engine/input/Input.h"
#include "event_boards/MergeViewTime.h"
#include "event_boards/TimeMergeLogic.h"
#include "event_boards/TimeMergeScreenNormal.h"
#include "event_boards/TimeMergeSettingData.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "sdk/outside/local/LocalStore.h"
#include "shell/GameManagers.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/ShopManager.h"
#include "ui/StateUI.h"

namespace {
class TimeMergeWindowsTest : public GameTest {
protected:
    bool Comes(const char* window)
    {
        return PlayUntil(10, [window] { return IsShown(window); });
    }
    // In the pop-up that is open. Some take no taps at first.
    void Tap(const char* button, const char* part = "")
    {
        Play(1);
        const Node* window = CurrentUI().CurrentPop()->Transform();
        (*part ? window->FindDeep(part) : window)->FindDeep(button)->Get<Button>()->Click();
    }
    // As far as the offer of more time, without diamonds for it.
    void PlayRushHour()
    {
        Start();
        ASSERT_TRUE(Comes("UILogin"));
        DB::SetInt("MergeLevel", BattlePassSettingData::Instance->OpenLevel);
        EnterHome();
        GameBundleManager::OpenPackedBundles();
        auto settings = std::make_shared<TimeMergeSettingData>(*TimeMergeSettingData::Instance);
        settings->duration = 1;
        TimeMergeSettingData::Instance = settings;
        GameManagers::Instance()->OpenEventBoard([] {
            return std::make_unique<TimeMergeLogic>(
                false, 0, std::make_unique<MergeViewTime>(), std::make_unique<TimeMergeScreenNormal>());
        });
        ASSERT_TRUE(Comes("UITimeMergeStart"));
        Tap("StartBtn");
        ASSERT_TRUE(Comes("UITimeMergeAddTime"));
        LocalUser::Current().diamond = 0;
    }
    void Leave()
    {
        Play(0.5);
        Input::PressKey(Key::Back);
        Play(0.1);
    }
};
}

// Its present leads on to the season, after the player has left the shop.
TEST_F(TimeMergeWindowsTest, WhoBuysTheTicketForMoreTimeComesBackToTheGame)
{
    PlayRushHour();
    Tap("ContinueBtn");
    ASSERT_TRUE(Comes("UIShop"));
    Tap("BuyBtn", "BattlePassShopItem");
    ASSERT_TRUE(Comes("UIBattlePassTicket"));
    Tap("ButtonBuy");
    ASSERT_TRUE(Comes("UIStoreSheet"));
    Click("StoreBuyBtn");
    ASSERT_TRUE(Comes("UINewItem"));
    Tap("Board");
    Leave();
    ASSERT_TRUE(Comes("UIBattlePass"));
    Leave();
    ASSERT_TRUE(Comes("UITimeMergeAddTime"));
    Tap("ContinueBtn");
    ASSERT_TRUE(Comes("UITimeMergeStart"));
    Tap("StartBtn");
    Play(0.5);
    EXPECT_EQ(TimeMergeLogic::Instance()->CurrentFlow(), TimeMergeLogic::GameFlow::Playing);
}

TEST_F(TimeMergeWindowsTest, DiamondsThatTheStoreBringsLateStillBuyMoreTime)
{
    PlayRushHour();
    LocalStore::SetAnswer(LocalStore::Answer::Late);
    ShopManager::BuyItem(ShopSettingData::Instance->DiamondItems.front(), nullptr);
    ASSERT_TRUE(Comes("UIStoreSheet"));
    Click("StoreBuyBtn");
    EXPECT_TRUE(PlayUntil(120, [] { return LocalUser::Current().diamond > 0; }));
    EXPECT_FALSE(PlayUntil(3, [] { return IsShown("UINewItem"); })) << "that waits";
    Tap("ContinueBtn");
    EXPECT_TRUE(Comes("UITimeMergeStart"));
}
