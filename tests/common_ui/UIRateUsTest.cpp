/*
 * Checks when the rating window appears and what each answer leaves in DB. The answers are read
 * from two keys, which the test deletes between cases so that an older value cannot pass for a new
 * one.
 */
#include "common_ui/consent/UIRateUs.h"

#include "board_panels/UILevelUp.h"
#include "framework/DB.h"
#include "shell/GameTest.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
class UIRateUsTest : public GameTest {
protected:
    void SetUp() override
    {
        Start();
        EnterHome();
    }
    // Asks anew, and presses these buttons.
    void Ask(std::initializer_list<const char*> buttons)
    {
        CurrentUI().Pop<UIRateUs>();
        Play(1);
        for (const char* button : buttons) {
            Scene::Find("UIRateUs(Clone)")->FindDeep(button)->Get<Button>()->Click();
            Play(0.5);
        }
        Play(1);
    }
    static bool IsAsking() { return CurrentUI().CurrentPop() != nullptr; }
};

TEST_F(UIRateUsTest, ComesAfterALevelUp)
{
    LocalUser::Current().mergeLevel = 8;
    GlobalVars::DetectPopRateUs();
    CurrentUI().Pop<UILevelUp>();
    Play(2);
    // The rating window does not cover the level-up but follows once that is closed.
    CurrentUI().CurrentPop()->TriggerBackKey();
    Play(2);
    EXPECT_TRUE(IsShown("UIRateUs"));
}

TEST_F(UIRateUsTest, OnlyWhoLikesItIsSentToTheStore)
{
    // Stars are numbered from 0, so Star2 stores a rating of 3. Below, Star4 is pressed after
    // Star1 and the later choice counts: 5.
    Ask({ "Star2", "rateBtn1" });
    EXPECT_FALSE(IsAsking());
    EXPECT_EQ(DB::GetInt("RateStar"), 3);
    EXPECT_EQ(DB::GetInt("RatedUser"), 1);

    DB::DeleteKey("RateStar");
    DB::DeleteKey("RatedUser");
    Ask({ "rateBtn1" }); // without a star: a slip
    EXPECT_TRUE(IsAsking());
    Ask({ "Star1", "Star4", "rateBtn1" });
    EXPECT_EQ(DB::GetInt("RateStar"), 5);
    // Five stars leave this at 0, where three stars had set it to 1.
    EXPECT_EQ(DB::GetInt("RatedUser"), 0);

    const int coins = LocalUser::Current().coins;
    // The other button also marks the user as rated, but brings no coins.
    Ask({ "rateBtn2" });
    EXPECT_EQ(DB::GetInt("RatedUser"), 1);
    EXPECT_EQ(LocalUser::Current().coins, coins);
}
}
