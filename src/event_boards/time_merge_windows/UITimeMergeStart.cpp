/*
 * Shows a window before the clock runs, at the start or after time was added. The two Pop methods
 * note which it is, and OnHideOver acts on it once the window has closed.
 */
#include "event_boards/time_merge_windows/UITimeMergeStart.h"

void UITimeMergeStart::PopStart()
{
    isAddTime = false;
    CurrentUI().Pop(*this);
}

void UITimeMergeStart::PopAddTime(float seconds)
{
    isAddTime = true;
    addedSeconds = seconds;
    CurrentUI().Pop(*this);
}

void UITimeMergeStart::OnCreate()
{
    AddClickEvent("StartBtn", [] { CurrentUI().ClosePop(); });
}

void UITimeMergeStart::OnPreShow()
{
    ShowMode("Gift", "Cup");
}

void UITimeMergeStart::OnHideOver()
{
    // Another window may only have taken its place for a while.
    const auto& windows = *UIWindowManager::Instance();
    // Goes on only when the game still exists and the window is really closed, neither covered nor
    // still the current popup.
    if (!TimeMergeLogic::Instance() || windows.IsCovered(*this) || windows.CurrentPop() == this)
        return;
    if (isAddTime)
        Game().OnAddTimeResume(addedSeconds);
    else
        Game().StartGame();
}
