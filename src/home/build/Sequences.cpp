// What is played after a tap, step by step. Each step ends once what it has started calls NextStep. They go
// on without the window when another room or save has taken it away.

#include "board_panels/UILevelUp.h"
#include "common_ui/GoToBoard.h"
#include "economy/ContainerStoreManager.h"
#include "economy/GameRewardManager.h"
#include "economy_windows/UIResPanel.h"
#include "framework/App.h"
#include "framework/FlowManager.h"
#include "framework/GameBundleManager.h"
#include "home/FocusBuildingCamera.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UIBuild.h"
#include "home/UIFinishAllRoom.h"
#include "home/UserRoomManager.h"
#include "shell/DialogManager.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/Timer.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr int MostStars = 30; // that fly
constexpr float FillSeconds = 0.2f;
constexpr float LookSeconds = 1.2f;
constexpr int RoomBox = 11, FlyingBox = 1; // the gift box of a finished room

FlowManager& Flows()
{
    return App::Instance()->GlobalFlowManager();
}

void NextStep()
{
    Flows().GoToNextFlow();
}

UIResPanel& Counters()
{
    return UIWindowManager::Instance()->Get<UIResPanel>();
}

// Of the request for a bundle, for better or worse.
const BundleRequest::Listener OnLoadEnd = [](const BundleRequest& request) {
    if (request.GetGroup() == "Room")
        NextStep();
};

int NewestRoom()
{
    return LocalUser::Current().availableRoomIndex;
}
}

void UIBuild::AddStep(std::string_view name, void (UIBuild::*step)())
{
    const auto window = std::static_pointer_cast<UIBuild>(shared_from_this());
    Flows().Charge(name).If([window] { return window->Transform() != nullptr; }).Then([window, step] {
        (*window.*step)();
    });
}

void UIBuild::PlayUnlockEffect(bool finishRoom)
{
    BeginSequence("Build_Flow");
    AddStep("FlyCoin", &UIBuild::FlyStars);
    AddStep("BuildEffect", &UIBuild::GoToPiece);
    AddStep("BuildEndEffect", &UIBuild::GoBack);
    if (!finishRoom) {
        AddStep("LookFlow", &UIBuild::LookAtRoom);
        AddStep("NotFinishFlow", &UIBuild::GoOnBuilding);
    } else {
        AddStep("PreFinishEffect", &UIBuild::LoadInitialFurniture);
        AddStep("FinishEffect", &UIBuild::CelebrateRoom);
        AddStep("RewardEffect", &UIBuild::ShowRoomRewards);
        AddStep("PopFinishDialog", &UIBuild::TellStory);
        AddStep("PopFinishAllRoom", &UIBuild::ShowFinishAllRoom);
    }
    // A new level that came with a finished room has been shown with the room's rewards.
    AddStep("LevelUpFlow", finishRoom ? &UIBuild::SkipLevelUp : &UIBuild::ShowLevelUp);
    Flows().End();
}

void UIBuild::PlayChangeEffect()
{
    BeginSequence("Change_Flow");
    AddStep("ChangeEffect", &UIBuild::GoToPiece);
    AddStep("ChangeEndEffect", &UIBuild::GoBackAfterChange);
    Flows().End();
}

// Nothing else may be touched until it is over.
void UIBuild::BeginSequence(std::string_view name)
{
    SetLocked(true);
    Flows().Begin(name, FlowManager::ContextPriority::High,
        [window = std::static_pointer_cast<UIBuild>(shared_from_this())] { window->EndSequence(); });
}

void UIBuild::EndSequence()
{
    SetLocked(false);
    isUnlock = false;
    GameBundleManager::OnBundleErrorHappen.Remove(OnLoadEnd);
    if (!CurrentUI().CurrentPop() && !IsOnAnyBoard() && !HudManager::IsAcitve())
        HudManager::Show();
}

void UIBuild::SetLocked(bool isLocked)
{
    isLocked ? LockEvent() : UnLockEvent();
    Counters().SetLockEvent(isLocked);
}

// --- Building ---

void UIBuild::FlyStars()
{
    Counters().PlayUseStar(coinToPos, std::min(paidStars, MostStars), nullptr, NextStep);
}

void UIBuild::GoToPiece()
{
    if (!Activite()) // another window has come, or another room
        return NextStep();
    iconRow->SetShown(false);
    bottomBoard->SetShown(false);
    FocusBuildingCamera::FocusFurniture(
        *furniture, 0, [this, window = shared_from_this()] { OnPieceReached(); });
}

void UIBuild::OnPieceReached()
{
    if (!Activite())
        return NextStep();
    if (!isUnlock || furniture->iconDatas.size() > 1)
        return ShowSelecter();
    isUnlock = false;
    UserRoomManager::Instance()->RefreshFurniture(*furniture, furniture->iconDatas[0].view,
        { .withAgile = true, .withParticle = true, .onComplete = NextStep });
}

void UIBuild::GoBack()
{
    FocusBuildingCamera::FocusRoomCenter([this, window = shared_from_this()] {
        if (!Transform())
            return NextStep();
        const float share = UserRoomManager::Instance()->GetCurrentBuildPercent(NewestRoom());
        progress->FillTo(share, FillSeconds, [this, window] {
            if (Transform())
                progress->Refresh();
            NextStep();
        });
    });
}

void UIBuild::GoBackAfterChange()
{
    FocusBuildingCamera::FocusRoomCenter(NextStep);
}

// --- The room has other pieces to build ---

// A new level would cover what the player has just chosen.
void UIBuild::LookAtRoom()
{
    if (LocalUser::Current().waittingShowLevelUp)
        Timer::AddDelayFunc(LookSeconds, NextStep);
    else
        NextStep();
}

void UIBuild::GoOnBuilding()
{
    const bool canBuild = UserRoomManager::Instance()->GetCanBuildCount(NewestRoom()) > 0;
    if (!Activite())
        return NextStep();
    if (!canBuild && !enterInGame)
        CurrentUI().ClosePop();
    else if (!LocalUser::Current().waittingShowLevelUp) {
        state = BuildState::None; // also the piece without a choice has left it
        ChangeState(BuildState::Preview);
    }
    NextStep();
}

// Who has stars for more goes on here afterwards.
void UIBuild::ShowLevelUp()
{
    if (!LocalUser::Current().waittingShowLevelUp)
        return NextStep();
    const bool canBuild = UserRoomManager::Instance()->GetCanBuildCount(NewestRoom()) > 0;
    blockHUD = true;
    enterInGame = false;
    Counters().SetLockEvent(false);
    UILevelUp::ShowLevelUp(NextStep, canBuild && Activite() ? WindowMode::PopSub : WindowMode::Pop);
}

// --- It is finished ---

// What stands there before anything is built is no longer loaded with a room that was all but furnished. If
// it can't be had, the celebration goes on without it.
void UIBuild::LoadInitialFurniture()
{
    const std::string bundle = RoomManager::BundlesOf(RoomOrderManager::GetRoomId(NewestRoom())).back();
    auto* home = App::Instance()->GetState<MapState>();
    if (!home || GameBundleManager::HasLoaded(bundle) || !GameBundleManager::ExistInLocal(bundle))
        return NextStep();
    home->SubscribeBundle(bundle, true); // it goes with the room
    GameBundleManager::OnBundleErrorHappen.Add(OnLoadEnd);
    GameBundleManager::LoadBundle(bundle, true).SetGroup("Room").OnComplete(OnLoadEnd).Start();
}

void UIBuild::CelebrateRoom()
{
    Counters().SetLockEvent(false);
    enterInGame = false;
    blockHUD = true;
    UserRoomManager::Instance()->HideAllFurniture(NewestRoom());
    UserRoomManager::Instance()->PlayNewCompleteEffect(NewestRoom(), NextStep);
}

void UIBuild::ShowRoomRewards()
{
    progress->ShowComplete();
    auto& rewards = *GameRewardManager::Instance();
    if (!rewards.HasReward())
        return NextStep();
    rewards.OnAllComplete(NextStep)
        .BoxId(RoomBox)
        .BoxType(FlyingBox)
        .FlyBox(progress->Package())
        .Show(WindowMode::Pop);
}

void UIBuild::TellStory()
{
    DialogManager::Instance()->TriggerOnFinishRoom(NewestRoom(), NextStep);
}

void UIBuild::ShowFinishAllRoom()
{
    if (!LocalUser::Current().FinishAllRoom())
        return NextStep();
    CurrentUI().Get<UIFinishAllRoom>().SetOnHideOver(NextStep);
    CurrentUI().Pop<UIFinishAllRoom>();
}

void UIBuild::SkipLevelUp()
{
    LocalUser::Current().waittingShowLevelUp = false;
    ContainerStoreManager::Instance()->TryAddNewGrid(); // as the level's window would
    NextStep();
}
