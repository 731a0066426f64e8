/*
 * Runs the main board from its creation through opening, playing and closing to saving. The
 * constructor loads the user's data and builds the board, and RestartGame clears it, sets it up
 * again, counts the items and then redraws. Several steps wrap the one of the base class and add
 * the bag, music, pop-ups and booster mode. The booster choice is written by SetBoosterAcitve,
 * read back by InitGame and used by IsBoosted.
 */
#include "board/GameUtils.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainManager.h"
#include "economy/ItemManualManager.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "framework/GameAudioManager.h"
#include "framework/ScreenAdaption.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/ModuleSwitch.h"

namespace {
constexpr int BoosterChapter = 6; // booster mode begins in the middle of this chapter
constexpr int BoosterGroup = 8;
constexpr int BoosterFtue = 13; // the tutorial that explains booster mode
constexpr const char* BoosterKey = "OpenBoosterMode";
}

// It lies lower on a screen with a notch.
static Vec3 AreaOffset()
{
    return { 0, ScreenAdaption::Instance().FringeSize() > 0 ? -20.f : 20.f, 0 };
}

// The base class is initialised before the members, so it gets its references while view and
// screen still own the objects. Moving the pointers afterwards doesn't move the objects, and the
// references stay valid.
MergeLogic::MergeLogic(std::unique_ptr<MainBoardView> view, std::unique_ptr<MainBoardScreen> screen)
    : SingleInstance(RefuseSecond { "重复的单例：MergeLogic" })
    , MergeBoard(*view, *screen, AreaOffset())
    , mergeView(std::move(view))
    , mergeScreen(std::move(screen))
{
    LoadUserData();
    Build();
}

bool MergeLogic::IsPlayed()
{
    // Can be asked before a MergeLogic exists; that counts as not playing.
    return Instance() && Instance()->IsPlaying();
}

void MergeLogic::LoadUserData()
{
    userMergeData = UserMergeData::LoadUserData();
    // What was sold or chosen on the board before has no place on this one.
    removedItem = nullptr;
    keptBubblePos = Position::UnAvailablePos;
    if (auto* book = ItemManualManager::Instance())
        book->LoadData();
}

void MergeLogic::InitGame()
{
    MergeBoard::InitGame();
    // The stored choice counts only if booster mode is open to the player and the cloud flag, 1 by
    // default, lets it be kept.
    isBoosterMode
        = IsBoosterAvaliable() && CloudFlag::GetInt("KeepBoosterMode", 1) == 1 && DB::GetInt(BoosterKey) == 1;

    ZazazEderidezIduvarive::SetUser_cur_space(GetGameSpace());
    if (IsBagUnlock())
        ZazazEderidezIduvarive::SetUser_cur_storage_space(GetBagGridCount());
}

void MergeLogic::RestartGame(bool showView)
{
    ClearGame();
    InitGame();
    RefreshItemCount();
    mergeView->RefreshArea();
    mergeView->RefreshBag();
    if (showView)
        mergeView->ShowView(nullptr);
}

void MergeLogic::Update()
{
    MergeBoard::Update();
    // IsPlaying is asked first, so an update before play begins doesn't use up the flag. The first
    // one during play sets it, and later ones skip the reset.
    if (IsPlaying() && !std::exchange(firstUpdateFinish, true))
        ResetContainerBasket();
}

void MergeLogic::SaveUserData()
{
    // Progress made on the board during a tutorial isn't saved from here.
    if (!mergeScreen->IsFtueRunning())
        UserMergeData::SaveUserData(userMergeData.get());
}

void MergeLogic::LoadAreaData()
{
    userMergeData = UserMergeData::LoadAreaData();
}

void MergeLogic::ShowMergeArea()
{
    // Sorting is left out while the board is already in play.
    if (!IsPlaying())
        mergeScreen->TrySortFinishedItem();
    MergeBoard::ShowMergeArea();
}

void MergeLogic::StartPlaying()
{
    MergeBoard::StartPlaying();
    GameAudioManager::AutoPlayMusic();
    const bool isFree = !mergeScreen->HasPop(); // something may have come while the board opened
    // At most one of the two comes up, and the ended chain goes before the booster tip. The daily
    // check stands last, so it is asked only when the tip could really be shown.
    if (auto* chains = ChainManager::Instance(); isFree && chains && chains->waittingPopDisuseChain)
        chains->OnEndDisuseChain();
    else if (isFree && IsBoosterAvaliable() && !isBoosterMode && mergeScreen->IsFinishedFtue(BoosterFtue)
        && App::StartPerDayLogic("TipBoosterMode"))
        mergeScreen->PopBoosterTip();
    if (auto* balloons = HotAirBalloonManager::Instance())
        balloons->RebackBalloon();
}

void MergeLogic::HideMergeArea(bool showHud, Action onComplete)
{
    EndTouch();
    isBagOpen = false;
    MergeBoard::HideMergeArea(showHud, std::move(onComplete));
    GameAudioManager::AutoPlayMusic();
}

bool MergeLogic::IsBoosterAvaliable() const
{
    const auto* orders = MergeTaskManager::Instance();
    if (!orders || !ModuleSwitch::Instance->EnergyBoost.IsActive())
        return false;
    const int chapter = orders->GetCurrentChapterId();
    // In chapter 6 the group must be 9 or higher; from chapter 7 on the group doesn't matter.
    return chapter > BoosterChapter
        || (chapter == BoosterChapter && orders->GetCurrentGroupId() > BoosterGroup);
}

void MergeLogic::SetBoosterAcitve(bool isOn)
{
    isBoosterMode = isOn;
    DB::SetInt(BoosterKey, isOn ? 1 : 0);
}

bool MergeLogic::IsBoosted(const Item& producer) const
{
    return isBoosterMode && GameUtils::IsBaseContainer(producer.groupId);
}
