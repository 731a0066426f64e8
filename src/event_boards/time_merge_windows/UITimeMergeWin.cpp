/*
 * Shows the final score and the rewards after a win. Leaving by the button or the back key takes
 * the same path, which hands the game on to GetReward.
 */
#include "event_boards/time_merge_windows/UITimeMergeWin.h"

#include "common_ui/NumberEffect.h"
#include "engine/text/Text.h"
#include "events/EventRewards.h"
#include "framework/LocalizationManager.h"

void UITimeMergeWin::OnCreate()
{
    AddClickEvent("ContinueBtn", [this] { OnBackKey(); });
}

void UITimeMergeWin::OnPreShow()
{
    ShowMode("MidBoard", "MidBoardChallenge");
    ShowEventRewards(*Find<Node>("Content"), Settings().GetFinalRewards().mergeRewards);
    Find<Text>("Score")->SetValue(NumberEffect::ToText(Game().userMergeData->Score()));
    Find<Text>("BtnText")->SetValue(LocalizationManager::GetLocalizationStr(
        Game().challengeMode ? "UI_TapToContinue" : "UITimeMerge_Take"));
}

void UITimeMergeWin::OnBackKey()
{
    // The base handles the key first; the flow changes after that.
    UIPopUp::OnBackKey();
    Game().ChangeFlow(TimeMergeLogic::GameFlow::GetReward);
}
