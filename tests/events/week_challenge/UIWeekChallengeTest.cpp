#include "events/week_challenge/UIWeekChallenge.h"

#include "events/week_challenge/WeekChallengeManager.h"
#include "shell/GameTest.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

namespace {
class UIWeekChallengeTest : public GameTest { };
}

TEST_F(UIWeekChallengeTest, ThePresentIsTakenWithATapOnIt)
{
    Start();
    EnterBoard();
    LocalUser::Current().mergeLevel = WeekChallengeSettingData::Instance->OpenLevel;
    auto& day = WeekChallengeManager::Instance()->dayData;
    const auto tapPresent = [this] {
        CurrentUI().Pop<UIWeekChallenge>();
        Play(1);
        Click("DayBox");
        Play(1);
    };
    tapPresent();
    EXPECT_FALSE(day.collecedReward) << "the day's tasks are not done";
    CurrentUI().ClosePop();
    Play(1);

    day.isFirstLadder = false;
    tapPresent();
    EXPECT_TRUE(day.collecedReward);
    EXPECT_TRUE(IsShown("UINewItem"));
}
