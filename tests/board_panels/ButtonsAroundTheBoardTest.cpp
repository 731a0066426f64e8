#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemInfo.h"
#include "engine/text/Text.h"
#include "framework/LocalizationManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "shop/ShopSettingData.h"
#include "ui/StateUI.h"

#include <set>

namespace {
class ButtonsAroundTheBoardTest : public GameTest {
protected:
    static std::set<std::string> ShownWindows()
    {
        std::set<std::string> names;
        for (const auto& window : UIWindowManager::Instance()->GetUIWindows())
            if (window->Activite())
                names.insert(window->Name());
        return names;
    }
    // The line that is shown for a moment; "" for none.
    static std::string Tip()
    {
        return IsShown("UIGameTips") ? Scene::Find("TextTips")->Get<Text>()->Value() : "";
    }
    // Back to the board, with nothing over it.
    void Return()
    {
        while (UIWindowManager::Instance()->CurrentPop())
            UIWindowManager::Instance()->ClosePop();
        Play(3);
        if (HudManager::IsShowOver())
            Click("ButtonStart");
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return MergeLogic::Instance()->IsPlaying(); }));
        Play(1);
    }
};

// Some lead to a window, others say why not yet; none just clicks.
TEST_F(ButtonsAroundTheBoardTest, EveryButtonAroundTheBoardAnswers)
{
    Start();
    EnterBoard();
    for (const int level : { 1, 30 }) {
        LocalUser::Current().mergeLevel = level;
        for (const char* window : { "UIResPanel", "UIMergeMenu" })
            for (Button* button :
                UIWindowManager::Instance()->TryGetWindow(window)->Transform()->GetAllInChildren<Button>()) {
                Return();
                if (!button->GetNode().IsActiveInHierarchy())
                    continue;
                const std::set<std::string> before = ShownWindows();
                const bool wasBagOpen = MergeLogic::Instance()->IsBagOpen();
                button->Click();
                Play(0.5);
                EXPECT_TRUE(ShownWindows() != before || MergeLogic::Instance()->IsBagOpen() != wasBagOpen)
                    << button->GetNode().Name() << " at level " << level;
                if (level == 30)
                    EXPECT_EQ(Tip().find("level"), std::string::npos) << Tip();
            }
    }
}

TEST_F(ButtonsAroundTheBoardTest, WhoHasTooFewDiamondsHearsOfIt)
{
    Start();
    EnterBoard();
    LocalUser::Current().diamond = 3;
    const auto& offer = ShopSettingData::Instance->noviceGiftItem; // which would come first
    DB::SetInt("BuyCount" + offer.localizationKey, offer.buyCount);
    MergeLogic::Instance()->OpenGiftNow(4);
    Play(0.5);
    EXPECT_TRUE(IsShown("UIShop"));
    EXPECT_EQ(Tip(), LocalizationManager::GetLocalizationStr("UIShopView_NoDiamondTip"));
}

// Nobody would find out why the producer that "Show me where" points at never gives it.
TEST_F(ButtonsAroundTheBoardTest, ShowingWhereTellsThatTheEnergyBoostSkipsTheFirstLevel)
{
    constexpr int Bread = 4;
    Start();
    EnterBoard();
    const auto tipOn = [this](int level) {
        Play(4);
        auto& info = CurrentUI().Get<UIMergeItemInfo>();
        info.SetItem(Bread, level, true, true);
        CurrentUI().Pop(info);
        Play(1);
        Click("BtnTips");
        Play(0.5);
        return Tip();
    };
    EXPECT_EQ(tipOn(0), "");
    MergeLogic::Instance()->SetBoosterAcitve(true);
    EXPECT_EQ(tipOn(0), LocalizationManager::GetLocalizationStr("UIMergeItemInfo_Boosted"));
    EXPECT_EQ(tipOn(1), "");
}
}
