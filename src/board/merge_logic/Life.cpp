#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainManager.h"
#include "economy/ItemManualManager.h"
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "events/HotAirBalloonManager.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "framework/GameAudioManager.h"
#include "framework/ScreenAdaption.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/ModuleSwitch.h"

namespace {
constexpr float SecondTickInterval = 0.9f;
constexpr double ContainerIdleInterval = 4.6;
constexpr int BoosterChapter = 6; // booster mode begins in the middle of this chapter
constexpr int BoosterGroup = 8;
constexpr int BoosterFtue = 13; // the tutorial that explains booster mode
constexpr const char* BoosterKey = "OpenBoosterMode";

using TouchListener = Callback<const Touch&>;
}

MergeLogic::MergeLogic(std::unique_ptr<MergeView> view, std::unique_ptr<MergeScreen> screen)
    : SingleInstance(RefuseSecond { "重复的单例：MergeLogic" })
    , mergeView(std::move(view))
    , mergeScreen(std::move(screen))
{
    AREA_OFFSET = { 0, ScreenAdaption::Instance().FringeSize() > 0 ? -20.f : 20.f, 0 };
    GameAreaOffset = RootPosition + AREA_OFFSET;
    LoadUserData();
    mergeView->Init();
    RefreshItemCount();
    mergeView->ResetHelpPos();
}

MergeLogic::~MergeLogic()
{
    StopListening();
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
    Gestures::TouchStart().Add(TouchListener(this, &MergeLogic::OnTouchBegin));
    Gestures::Swipe().Add(TouchListener(this, &MergeLogic::OnTouchMove));
    Gestures::TouchUp().Add(TouchListener(this, &MergeLogic::OnTouchEnd));

    mergeView->InitGame();
    SetSelectPos(Position::UnAvailablePos);
    isBoosterMode
        = IsBoosterAvaliable() && CloudFlag::GetInt("KeepBoosterMode", 1) == 1 && DB::GetInt(BoosterKey) == 1;

    ZazazEderidezIduvarive::SetUser_cur_space(GetGameSpace());
    if (IsBagUnlock())
        ZazazEderidezIduvarive::SetUser_cur_storage_space(GetBagGridCount());
}

void MergeLogic::StopListening()
{
    Gestures::TouchStart().Remove(TouchListener(this, &MergeLogic::OnTouchBegin));
    Gestures::Swipe().Remove(TouchListener(this, &MergeLogic::OnTouchMove));
    Gestures::TouchUp().Remove(TouchListener(this, &MergeLogic::OnTouchEnd));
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

void MergeLogic::ClearGame()
{
    StopListening();
    mergeView->ClearView();
}

void MergeLogic::Update()
{
    if (!userMergeData || !isPlaying)
        return;
    if (Clock::GameTime() - secondUpdateTime >= SecondTickInterval) {
        secondUpdateTime = Clock::GameTime();
        SecondUpdate();
    }

    if (isDragging || mergeScreen->IsFtueRunning() || mergeScreen->HasPop())
        mergeView->ResetHelpTime();
    else if (!isBagOpen)
        mergeView->ProcessHelp();

    if (sameItemEffectTime > 0 && Clock::RealTime() > sameItemEffectTime) {
        sameItemEffectTime = -1;
        ShowSameItemEffect();
    }
    if (Clock::RealTime() - containerIdleTime > ContainerIdleInterval) {
        containerIdleTime = Clock::RealTime();
        if (!playingBoosterEffect && !isBagOpen)
            mergeView->PlayContainerIdleEffect();
    }
    if (!firstUpdateFinish) {
        firstUpdateFinish = true;
        ResetContainerBasket();
    }
}

void MergeLogic::SaveUserData()
{
    if (!mergeScreen->IsFtueRunning())
        UserMergeData::SaveUserData(userMergeData.get());
}

void MergeLogic::LoadAreaData()
{
    userMergeData = UserMergeData::LoadAreaData();
}

void MergeLogic::ClearAreaData()
{
    userMergeData = std::make_unique<UserMergeData>();
}

void MergeLogic::ShowMergeArea()
{
    if (isPlaying)
        return;
    SetSelectPos(Position::UnAvailablePos);
    mergeScreen->TrySortFinishedItem();
    OnItemCountChange();
    mergeView->ShowView([this] { StartPlaying(); });
}

void MergeLogic::StartPlaying()
{
    isPlaying = true;
    GameAudioManager::AutoPlayMusic();
    OnItemCountChange();
    if (auto* chains = ChainManager::Instance(); chains && chains->waittingPopDisuseChain)
        chains->OnEndDisuseChain();
    else if (IsBoosterAvaliable() && !isBoosterMode && mergeScreen->IsFinishedFtue(BoosterFtue)
        && App::StartPerDayLogic("TipBoosterMode"))
        mergeScreen->PopBoosterTip();
    if (auto* balloons = HotAirBalloonManager::Instance())
        balloons->RebackBalloon();
}

void MergeLogic::HideMergeArea(bool showHud, Action onComplete)
{
    EndTouch();
    isBagOpen = false;
    isPlaying = false;
    GameAudioManager::AutoPlayMusic();
    mergeView->HideView(showHud, std::move(onComplete));
}

bool MergeLogic::IsBoosterAvaliable() const
{
    const auto* orders = MergeTaskManager::Instance();
    if (!orders || !ModuleSwitch::Instance->EnergyBoost.IsActive())
        return false;
    const int chapter = orders->GetCurrentChapterId();
    return chapter > BoosterChapter
        || (chapter == BoosterChapter && orders->GetCurrentGroupId() > BoosterGroup);
}

void MergeLogic::SetBoosterAcitve(bool isOn)
{
    isBoosterMode = isOn;
    DB::SetInt(BoosterKey, isOn ? 1 : 0);
}
