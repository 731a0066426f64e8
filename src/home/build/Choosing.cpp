// The player chooses a style.

#include "economy_windows/UIResPanel.h"
#include "framework/App.h"
#include "framework/FlowManager.h"
#include "home/UIBuild.h"
#include "home/UserRoomManager.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "ui/UIWindowManager.h"

#include <utility>

void UIBuild::ShowSelecter()
{
    const auto* built
        = UserRoomManager::Instance()->GetFurniture(LocalUser::Current().currentViewRoomIndex, furniture->id);
    selector->Open(*furniture, built ? built->currentObjId : 1, isUnlock ? gainedExp : 0);
    ChangeState(isUnlock ? BuildState::BuildSelect : BuildState::Select);
    choice.Begin();
    UnLockEvent();
}

void UIBuild::OnClickSelect()
{
    if (!selector->IsOpen())
        return;
    ZazazEderidezIduvarive::Track_first_build();
    const FurnitureData::Item &style = selector->Chosen(), &before = selector->InUse();
    if (!isUnlock && style.id == before.id)
        return EndChoice();
    LockEvent();
    UserRoomManager::Instance()->ChangeFurniture(
        LocalUser::Current().currentViewRoomIndex, furniture->id, style.id);
    LocalUser::Current().SaveUserData();
    if (isUnlock)
        UIWindowManager::Instance()->Get<UIResPanel>().PlayCollectEffect(
            selector->ExpIcon(), MergeReward::RewardType::Exp, gainedExp, nullptr, true);
    Build(style, isUnlock ? furniture->baseView : before.view);
}

// What stood there stays until the new piece has grown over it.
void UIBuild::Build(const FurnitureData::Item& style, const ViewData& before)
{
    selector->Close();
    selectorBoard->SetShown(false);
    auto& rooms = *UserRoomManager::Instance();
    if (furniture->baseObj && furniture->keepBaseBeforeAgile)
        rooms.RefreshFurniture(*furniture, before, { .refreshBase = true });
    rooms.RefreshFurniture(*furniture, style.view,
        { .withAgile = true, .withParticle = true, .onComplete = [this, window = shared_from_this()] {
             EndChoice();
         } });
}

void UIBuild::OnClickCancle()
{
    UserRoomManager::Instance()->RefreshFurniture(*furniture, selector->InUse().view);
    EndChoice();
}

// Taps count again once the camera is back. When another window has cut the way short, nobody waits for that.
void UIBuild::EndChoice()
{
    selector->Close();
    App::Instance()->GlobalFlowManager().IsRunning() ? LockEvent() : UnLockEvent();
    if (!std::exchange(isUnlock, false) && Activite())
        ChangeState(BuildState::Preview);
    App::Instance()->GlobalFlowManager().GoToNextFlow();
}
