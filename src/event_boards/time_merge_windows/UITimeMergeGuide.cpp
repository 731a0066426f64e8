/*
 * Invites the player to the timed game while it is active, not yet played and not yet offered
 * today.
 */
#include "event_boards/time_merge_windows/UITimeMergeGuide.h"

#include "event_boards/sub_game_windows/UISubGameGuide.h"
#include "events/TimeMergeManager.h"
#include "ui/StateUI.h"

using enum TimeMergeManager::GameType;

bool UITimeMergeGuide::PopIfDue()
{
    if (!TimeMergeManager::IsActive(TimeMerge) || TimeMergeManager::PopedToday(TimeMerge)
        || TimeMergeManager::GetPlayTime(TimeMerge) > 0)
        return false;
    CurrentUI().Pop<UITimeMergeGuide>();
    return true;
}

void UITimeMergeGuide::OnCreate()
{
    AddClickEvent("PlayBtn", UISubGameGuide::GoToGames);
}

void UITimeMergeGuide::OnPreShow()
{
    // Marked on showing rather than in PopIfDue, so the day counts as used when the window really
    // appears.
    TimeMergeManager::SetPopedToday(TimeMerge, true);
}
