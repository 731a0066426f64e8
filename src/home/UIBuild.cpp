#include "home/UIBuild.h"

#include "board/MergeLogic.h"
#include "common_ui/UIGameTips.h"
#include "engine/core/Clock.h"
#include "engine/widgets/Button.h"
#include "framework/GameDebug.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "home/room/RoomStage.h"
#include "shell/DialogManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>
#include <utility>

void UIBuild::OnCreate()
{
    iconRow.emplace(Find<Node>("FurnitureIcons"), "UIBuild_Show", "UIBuild_Hide");
    topBoard.emplace(Find<Node>("ProgressBoard"), "UIBuild_TopShow", "UIBuild_TopHide");
    bottomBoard.emplace(Find<Node>("AreaBoard"), "UIBuild_BottomShow", "UIBuild_BottomHide");
    selectorBoard.emplace(Find<Node>("FurnitureSelector"), "UIBuild_BottomShow", "UIBuild_BottomHide");
    progress.emplace(Find<Node>("ProgressBoard"));
    tip.emplace(Find<Node>("TipBoard"));
    selector.emplace(Find<Node>("FurnitureSelector"));
    buttonDialog = Find<Node>("ButtonDialog");

    const Ref<Node> icon = Find<Node>("DefaultIcon");
    icon->SetActive(false);
    for (std::size_t i = 0; i < RoomStage::LayerCount; ++i) {
        icons.emplace_back(icon->CopyTo(icon->Parent()));
        AddClickEvent(icons[i].GetButton(), [this, i] { OnClickIcon(icons[i]); });
    }

    for (int i = 0; i < StyleSelector::StyleCount; ++i)
        AddClickEvent(fmt::format("Item{}", i + 1), [this, i] { selector->Choose(i); });
    AddClickEvent("ButtonSelect", [this] { OnClickSelect(); });
    AddClickEvent("Package", [this] { tip->Show(); });
    AddClickEvent("ProgressBg", [this] { tip->Show(); });
    AddClickEvent("ButtonCloseTip", [this] { tip->Hide(); });
    AddClickEvent("ButtonBack", [] { CurrentUI().ClosePop(); });
    AddClickEvent("ButtonDialog",
        [] { DialogManager::Instance()->ShowRoomDialog(LocalUser::Current().currentViewRoomIndex); });
}

void UIBuild::OnPreShow()
{
    const LocalUser& user = LocalUser::Current();
    hasClickBuild = false;
    traceCoins = user.star;
    traceTime = Clock::GameTime();
    room = GlobalVars::sceneRoot->FindPath("Room");
    for (auto* board : { &iconRow, &topBoard, &bottomBoard, &selectorBoard })
        (*board)->HideAtOnce();
    state = BuildState::None;
    ChangeState(BuildState::Preview);
    progress->Refresh();
    tip->Hide();
    HudManager::PageTo(HudManager::MainPage); // the room lies behind it, and the player may be turning away
    HudManager::Hide();
    blockHUD = false;
    buttonDialog->SetActive(DialogManager::Instance()->HasRoomDialog(user.currentViewRoomIndex));
    TellOfNewRoom();
}

// An older room is only restyled, but the button that leads here speaks of the newest: of what the stars pay for
// there, or of the door that it has opened.
void UIBuild::TellOfNewRoom()
{
    UserRoomManager& rooms = *UserRoomManager::Instance();
    const int newest = LocalUser::Current().availableRoomIndex;
    if (LocalUser::Current().currentViewRoomIndex == newest)
        return;
    if (rooms.GetCanBuildCount(newest) > 0)
        UIGameTips::ShowLocalizationTips("UIBuild_NewRoomWaits", 3);
    else if (rooms.CheckNewRoomUnlock())
        UIGameTips::ShowLocalizationTips("UIBuild_NewDoor", 3);
}

void UIBuild::OnUpdate()
{
    if (iconRow->IsShown())
        for (const BuildIcon& icon : icons)
            icon.FollowRoom(*room);
}

void UIBuild::OnPreHide()
{
    if (selector->IsOpen())
        OnClickCancle();
    for (BuildIcon& icon : icons)
        icon.Hide();
    for (auto* board : { &iconRow, &topBoard, &bottomBoard, &selectorBoard })
        (*board)->SetShown(false);
    if (!blockHUD)
        ReturnToBoardOrHome();
    blockHUD = enterInGame = false;
    TraceVisit();
}

void UIBuild::ReturnToBoardOrHome()
{
    if (enterInGame)
        return MergeLogic::Instance()->ShowMergeArea();
    HudManager::LockRefreshBuildProgress = hasClickBuild;
    HudManager::Show([hasBuilt = hasClickBuild] {
        if (hasBuilt)
            HudManager::PlayBuildProgress(false);
    });
}

// With another room or save, the window goes in the middle of whatever it does.
void UIBuild::OnDestroy()
{
    if (selector->IsOpen())
        EndChoice();
}

// A piece that is bought gets a style in any case, but not before the player has seen that he can choose.
void UIBuild::OnBackKey()
{
    if (state == BuildState::BuildSelect) {
        if (choice.IsNoticed())
            OnClickSelect();
    } else if (state == BuildState::Select)
        OnClickCancle();
}

// --- States ---

void UIBuild::ChangeState(BuildState newState)
{
    if (std::exchange(state, newState) == newState) {
        GameDebug::LogError("BuildState", "Can't change same state twice!");
        return;
    }
    const bool isPreview = state == BuildState::Preview;
    if (isPreview)
        ShowPreview();
    iconRow->SetShown(isPreview);
    bottomBoard->SetShown(isPreview);
    selectorBoard->SetShown(!isPreview);
    topBoard->SetShown(true);
}

void UIBuild::ShowPreview()
{
    RefreshIcons();
    for (const BuildIcon& icon : icons)
        icon.FollowRoom(*room);
}

void UIBuild::RefreshIcons()
{
    for (BuildIcon& icon : icons)
        icon.Hide();
    const LocalUser& user = LocalUser::Current();
    const RoomData* data = RoomManager::GetRoomByIndex(user.currentViewRoomIndex);
    if (!data)
        return;
    std::vector<int> offers;
    if (user.currentViewRoomIndex == user.availableRoomIndex)
        offers = UserRoomManager::Instance()->GetCanBuildFurnituresId(user.availableRoomIndex);
    const std::size_t count = std::min(icons.size(), data->furnitures.size());
    for (std::size_t i = 0; i < count; ++i)
        icons[i].SetValue(StateOf(data->furnitures[i], offers), data->furnitures[i]);
}

BuildIcon::BuildIconState UIBuild::StateOf(const FurnitureData& piece, const std::vector<int>& offers) const
{
    const LocalUser& user = LocalUser::Current();
    const bool isBuilt = user.currentViewRoomIndex != user.availableRoomIndex
        || UserRoomManager::Instance()->GetFurniture(user.availableRoomIndex, piece.id);
    using enum BuildIcon::BuildIconState;
    return isBuilt ? Select : std::ranges::count(offers, piece.id) ? Build : Lock;
}
