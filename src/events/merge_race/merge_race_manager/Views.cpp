// What the player sees of the race outside its own windows.

#include "board_panels/UIMergeItemBar.h"
#include "board_view/UIMergeTask.h"
#include "common_ui/MapPopManager.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/UIMergeRace.h"
#include "events/merge_race/UIMergeRaceTip.h"
#include "home/HudManager.h"
#include "ui/StateUI.h"

void MergeRaceManager::RefreshView()
{
    if (!UIWindowManager::Instance())
        return;
    if (HudManager::IsAcitve())
        HudManager::RefreshRaceBtn();
    const bool isRacing = IsRacingState();
    if (std::exchange(ordersShowPoints, isRacing) != isRacing && CurrentUI().IsActive<UIMergeTask>())
        CurrentUI().Get<UIMergeTask>().RefreshAllUsingTaskItem();
    if (CurrentUI().IsActive<UIMergeRace>())
        CurrentUI().Get<UIMergeRace>().RefreshView();
    if (CurrentUI().IsActive<UIMergeItemBar>())
        CurrentUI().Get<UIMergeItemBar>().RefreshMergeRaceBoard();
    else
        TryPopFinish();
}

void MergeRaceManager::TryPopJoinTip()
{
    if (std::exchange(hasPopJoinTip, true))
        return;
    MapPopManager::Add("UIMergeRaceTip")
        .SetOrder(-100)
        .SetPlace(MapPopManager::PopPlace::AnyWhere)
        .SetCondition([] { return Instance()->GetState() == RaceState::WaitingJoin; })
        .SetPop([] { CurrentUI().Pop<UIMergeRaceTip>(); });
    MapPopManager::CheckPopWindow();
}

void MergeRaceManager::TryPopFinish()
{
    if (state != RaceState::Processing)
        return;
    MapPopManager::Add("UIMergeRace")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(500)
        .SetPlace(MapPopManager::PopPlace::AnyWhere)
        .SetCondition([] { return Instance()->IsProcessing() && !Instance()->needFinish; })
        .SetPop([] { CurrentUI().Pop<UIMergeRace>(); });
    MapPopManager::CheckPopWindow();
}
