#include "shell/MapState.h"

#include "board/MergeLogic.h"
#include "board_panels/UILevelUp.h"
#include "board_view/UIMergeTask.h"
#include "cloud/MergeSyncAdapter.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/WindowSurroundings.h"
#include "common_ui/develop/UIDevelop.h"
#include "economy/ChainManager.h"
#include "economy/NewChainManager.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "events/EventList.h"
#include "framework/App.h"
#include "framework/MessageCenter.h"
#include "home/HudManager.h"
#include "home/UIFinishAllRoom.h"
#include "shell/DialogManager.h"
#include "shell/GameManagers.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

namespace {
void UpdateChains()
{
    if (auto* chains = ChainManager::Instance())
        chains->OnUpdate();
    if (auto* chains = NewChainManager::Instance())
        chains->OnUpdate();
}

void SwitchDeveloperPanel(StateUI& windows)
{
    if (windows.IsActive<UIDevelop>())
        windows.ClosePop();
    else
        windows.Pop<UIDevelop>();
}

// A lesson locks all windows, also a message, an advert or a new level, which nobody could then leave. Only the
// offer of energy gives way.
bool CanTeach(const StateUI& windows)
{
    const UIWindow* pop = windows.CurrentPop();
    return !FtueManager::IsRunning() && (!pop || pop->Name() == "UIGetMoreHeart")
        && !App::Instance()->GlobalFlowManager().IsRunning() && !WindowSurroundings::AwaitsAnswer();
}
}

MapState::MapState(int newRoomIndex)
    : roomIndex(newRoomIndex == -1 ? LocalUser::Current().currentViewRoomIndex : newRoomIndex)
{
}

void MapState::OnUpdate()
{
    if (MergeLogic* board = MergeLogic::Instance())
        board->Update();
    GameManagers::Instance()->UpdateEventBoard();
    CheckEnterRoomDialog();
    ShowNewLevel();
    TryPopOrTeach();
    UpdateEvents();
    UpdateChains();
    if (App::DevelopMode() && Input::WentDown(Key::Tab))
        SwitchDeveloperPanel(UI());
}

void MapState::UpdateEvents()
{
    TellEvents(&EventEntry::onUpdate);
    if (second.IsDue())
        TellEvents(&EventEntry::onSecond);
}

void MapState::CheckEnterRoomDialog()
{
    if (!needCheckEnterRoomDialog || !MapPopManager::IsFree())
        return;
    needCheckEnterRoomDialog = false;
    DialogManager::Instance()->TriggerOnEnterRoom(roomIndex);
    UIFinishAllRoom::ComeLate(); // after the last room's story
}

std::string_view MapState::WhatComesFirst() const
{
    const auto* saves = MergeSyncAdapter::Instance();
    return needCheckEnterRoomDialog       ? "the room's story"
        : saves && saves->IsWaitingSync() ? "another save"
                                          : "";
}

// In a quiet moment comes the next pop-up that waits, or else the next lesson.
void MapState::TryPopOrTeach()
{
    const std::string_view first = WhatComesFirst();
    if (MapPopManager::NeedPopWindow(first) || !first.empty() || !CanTeach(UI()))
        return;
    if (App::HasNewLoginDay())
        return BeginDay();
    if (LocalUser::Current().waittingShowLevelUp)
        return;
    FtueManager::Instance()->TryCharge();
    FtueManager::Instance()->TryStart();
}

// Phones keep a game in memory for days.
void MapState::BeginDay()
{
    App::Instance()->RefreshAppLanuchInfo();
    MessageCenter::SendMessage(MessageName::ON_SHOP_REFRESH);
    HudManager::RefreshStaticData();
    MapPopManager::AddPopInMapState(); // today's offers, when the player is at home
    MapPopManager::CheckPopWindow();
    if (MergeLogic::IsPlayed())
        CurrentUI().Get<UIMergeTask>().RefreshAllUsingTaskItem(); // they pay extra stars on some days
}

// Usually the experience flies to its counter and shows the new level there. Nobody does when something else was
// open then, or the player decorates meanwhile. It doesn't wait for another save that is to be offered, because
// that question waits for it.
void MapState::ShowNewLevel()
{
    constexpr float LongestFlight = 5;
    levelWait = LocalUser::Current().waittingShowLevelUp ? levelWait + Clock::DeltaTime() : 0;
    if (levelWait > LongestFlight && !needCheckEnterRoomDialog
        && !App::Instance()->GlobalFlowManager().IsRunning())
        UILevelUp::TryShowLevelUp();
}
