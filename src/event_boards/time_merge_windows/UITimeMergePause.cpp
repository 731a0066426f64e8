/*
 * Holds the pause window and the question that follows its quit button. Going on from the pause
 * resumes the game; confirming the quit ends it as Fail.
 */
#include "event_boards/time_merge_windows/UITimeMergePause.h"

#include "engine/text/Text.h"
#include "events/EventRewards.h"

#include <fmt/format.h>

void UITimeMergePause::OnCreate()
{
    // Shares the way of the back key, so both resume the game.
    AddClickEvent("ContinueBtn", [this] { OnBackKey(); });
    AddClickEvent("QuitBtn", [] { CurrentUI().PopSub<UITimeMergeQuit>(); });
}

void UITimeMergePause::OnPreShow()
{
    // The cast drops the fraction: 125.9 seconds show as 02:05.
    const int seconds = static_cast<int>(Game().RemainTime());
    Find<Text>("TimeText")->SetValue(fmt::format("{:02}:{:02}", seconds / 60, seconds % 60));
}

void UITimeMergePause::OnBackKey()
{
    Game().ResumeGame();
    CurrentUI().ClosePop();
}

void UITimeMergeQuit::OnCreate()
{
    AddClickEvent("ContinueBtn", [this] { OnBackKey(); });
    AddClickEvent("QuitBtn", [] {
        // The stack is emptied and the popup closed before the flow changes, so nothing that the
        // change opens is swept away with them.
        CurrentUI().ClearWindowStack();
        CurrentUI().ClosePop();
        Game().ChangeFlow(TimeMergeLogic::GameFlow::Fail);
    });
}

void UITimeMergeQuit::OnPreShow()
{
    ShowMode("MidBoard", "MidBoardChallenge");
    ShowEventRewards(*Find<Node>("Content"), Settings().GetFinalRewards().mergeRewards);
}
