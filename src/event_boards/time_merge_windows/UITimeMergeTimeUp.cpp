/*
 * Shows the result banner for a second, then opens the next window. PopTimeUp and PopWin set isWin
 * before the showing, and OnUpdate reads it when the time has passed.
 */
#include "event_boards/time_merge_windows/UITimeMergeTimeUp.h"

#include "event_boards/time_merge_windows/UITimeMergeAddTime.h"
#include "event_boards/time_merge_windows/UITimeMergeWin.h"
#include "framework/GameAudioManager.h"

void UITimeMergeTimeUp::PopTimeUp()
{
    isWin = false;
    CurrentUI().Pop(*this);
}

void UITimeMergeTimeUp::PopWin()
{
    isWin = true;
    CurrentUI().Pop(*this);
}

void UITimeMergeTimeUp::OnCreate()
{
    AddClickEvent("ButtonQuickClose", [this] { OnBackKey(); });
}

void UITimeMergeTimeUp::OnPreShow()
{
    // In a challenge the picture follows the record, while the next window still follows isWin: a
    // new record at time up shows Win and then offers more time.
    const bool isGood = Game().challengeMode ? Game().IsNewRecord() : isWin;
    Find<Node>("Win")->SetActive(isGood);
    Find<Node>("Lose")->SetActive(!isGood);
    showBoard = true;
    endTime = Clock::GameTime() + 1;
    GameAudioManager::PlaySound("sound_timeover");
}

void UITimeMergeTimeUp::OnUpdate()
{
    if (!showBoard || Clock::GameTime() <= endTime)
        return;
    // Cleared first, so the next window is opened once.
    showBoard = false;
    if (isWin)
        CurrentUI().Pop<UITimeMergeWin>();
    else
        CurrentUI().Pop<UITimeMergeAddTime>();
}
