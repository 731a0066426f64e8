#include "events/merge_race/UIMergeRace.h"

#include "engine/input/Input.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/MergeRaceSettingData.h"
#include "local_services/cloud/CloudServer.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "support/TestServer.h"
#include "ui/StateUI.h"

namespace {
using enum MergeRaceManager::RaceState;

class UIMergeRaceTest : public GameTest {
protected:
    void SetUp() override
    {
        Clock::Shift(TicksPerDay); // to a Monday
        cloud.Rules().pointsAtOnce = cloud.Rules().totalScore;
        cloud.Serve(cloudServer);
        server = cloudServer.Url();
        Start();
        EnterHome();
        LocalUser& user = LocalUser::Current();
        user.mergeLevel = MergeRaceSettingData::Instance->openLevel;
        user.SetNickName("Anna");
        user.SetHeadUrl("portrait3");
        GameBundleManager::OpenPackedBundles();
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return Race().GetState() == WaitingJoin; }));
        Race().JoinToRace();
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return Race().GetState() == Racing; }));
    }
    // Somebody has just won the race.
    void Win()
    {
        Race().AddPlayerScoreByDev(MergeRaceSettingData::Instance->totalScore);
        ASSERT_TRUE(PlayUntil(LongEnough, [] { return Race().GetState() == Processing; }));
        CurrentUI().Pop<UIMergeRace>();
        ASSERT_TRUE(PlayUntil(5, [] { return IsShown("UIMergeRace"); }));
        Play(1);
    }
    static MergeRaceManager& Race() { return *MergeRaceManager::Instance(); }

    CloudServer cloud { ":memory:" };
    TestServer cloudServer;
};
}

// The box would open in the place of what the player has opened meanwhile.
TEST_F(UIMergeRaceTest, BetweenClaimingAndTheBoxNothingOpens)
{
    Win();
    const int before = LocalUser::Current().diamond;
    Click("UIMergeRace", "ButtonClaim");
    Play(UIWindow::ClickGap + 0.1);
    for (const auto& [window, button] : { std::pair("UIMergeRace", "ButtonHelp"),
             { "UIMergeRace", "ButtonClose" }, { "UIResPanel", "ButtonHeart" } }) {
        SCOPED_TRACE(button);
        Click(window, button);
        Play(0.05);
        EXPECT_EQ(CurrentUI().CurrentPop()->Name(), "UIMergeRace");
    }
    EXPECT_TRUE(PlayUntil(5, [] { return IsShown("UINewItem"); }));
    EXPECT_GT(LocalUser::Current().diamond, before);
}

TEST_F(UIMergeRaceTest, OnTheBoardAWinnerHearsOfItAlsoWhenTheRoundIsOver)
{
    Click("ButtonStart");
    ASSERT_TRUE(PlayUntil(LongEnough, [] { return MergeLogic::Instance()->IsPlaying(); }));
    Play(2);
    Race().AddPlayerScoreByDev(MergeRaceSettingData::Instance->totalScore);
    Play(0.01); // the server is told, and has not answered yet
    Clock::Shift(3 * TicksPerDay);
    EXPECT_TRUE(PlayUntil(LongEnough, [] { return IsShown("UIMergeRace"); }));
    EXPECT_FALSE(Race().isActive);
}
