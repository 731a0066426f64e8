#include "event_boards/TimeMergeScreenNormal.h"

#include "economy_windows/UINewItem.h"
#include "economy_windows/UIResPanel.h"
#include "event_boards/time_merge_windows/UITimeMerge.h"
#include "event_boards/time_merge_windows/UITimeMergeStart.h"
#include "event_boards/time_merge_windows/UITimeMergeTimeUp.h"
#include "events/EventRewards.h"
#include "home/HudManager.h"
#include "ui/StateUI.h"

// The counters would cover the clock. They are there when something can be bought or flies to them.
static void ShowCounters(bool isShown)
{
    auto* windows = UIWindowManager::Instance();
    if (isShown)
        windows->Get<UIResPanel>().ShowPanel(windows->LayerPopUp(), true, true, true, true);
    else
        windows->Hide<UIResPanel>();
}

void TimeMergeScreenNormal::ShowWindows()
{
    CurrentUI().Show<UITimeMerge>();
    HudManager::Hide();
    ShowCounters(false);
}

void TimeMergeScreenNormal::HideWindows(bool showHud)
{
    CurrentUI().Hide<UITimeMerge>();
    ShowCounters(true);
    if (showHud)
        HudManager::Show();
}

void TimeMergeScreenNormal::PopStart()
{
    CurrentUI().Get<UITimeMergeStart>().PopStart();
}
void TimeMergeScreenNormal::PopAddTime(float seconds)
{
    ShowCounters(false);
    CurrentUI().Get<UITimeMergeStart>().PopAddTime(seconds);
}
void TimeMergeScreenNormal::PopTimeUp()
{
    ShowCounters(true);
    CurrentUI().Get<UITimeMergeTimeUp>().PopTimeUp();
}
void TimeMergeScreenNormal::PopWin()
{
    CurrentUI().Get<UITimeMergeTimeUp>().PopWin();
}

void TimeMergeScreenNormal::OnCollectFlyEnd()
{
    CurrentUI().Get<UITimeMerge>().OnCollectFlyEnd();
}
Vec3 TimeMergeScreenNormal::GetCollectPos(int slot) const
{
    return CurrentUI().Get<UITimeMerge>().GetCollectPos(slot);
}
void TimeMergeScreenNormal::OnCollected(int slot)
{
    CurrentUI().Get<UITimeMerge>().OnCollected(slot);
}

void TimeMergeScreenNormal::LockResources(bool isLocked)
{
    UIWindowManager::Instance()->Get<UIResPanel>().SetLockEvent(isLocked);
}

void TimeMergeScreenNormal::ShowRewards(Action onComplete)
{
    ShowCounters(true);
    ShowGrantedRewards(std::move(onComplete));
}
bool TimeMergeScreenNormal::IsShowingRewards() const
{
    return UINewItem::IsPresenting();
}
