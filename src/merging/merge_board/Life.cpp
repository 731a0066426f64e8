/*
 * Takes the board from loading through play to its end and drives what happens over time. Build
 * prepares grid and view, InitGame starts listening to touches, and ShowMergeArea begins play once
 * the view calls back. Update does nothing until then, nor after HideMergeArea.
 */
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "merging/MergeBoard.h"

namespace {
constexpr float SecondTickInterval = 0.9f;
constexpr double ContainerIdleInterval = 4.6;

using TouchListener = Callback<const Touch&>;
}

MergeBoard::MergeBoard(MergeView& itsView, MergeScreen& itsScreen, Vec3 areaOffset)
    : AREA_OFFSET(areaOffset)
    , view(itsView)
    , screen(itsScreen)
{
}

MergeBoard::~MergeBoard()
{
    // The listeners point at this board, so they must not outlive it.
    StopListening();
}

void MergeBoard::Build()
{
    // Saved texts write an empty cell as an item without a chain.
    for (ItemPtr& item : AreaItems().Values())
        if (item && item->IsNothing())
            item = nullptr;
    // Only after the loop above, so that view and tally find null in an empty cell.
    view.Init(*this);
    RefreshItemCount();
    view.ResetHelpPos();
}

void MergeBoard::InitGame()
{
    Gestures::TouchStart().Add(TouchListener(this, &MergeBoard::OnTouchBegin));
    Gestures::Swipe().Add(TouchListener(this, &MergeBoard::OnTouchMove));
    Gestures::TouchUp().Add(TouchListener(this, &MergeBoard::OnTouchEnd));
    view.InitGame();
    SetSelectPos(Position::UnAvailablePos);
}

void MergeBoard::StopListening()
{
    Gestures::TouchStart().Remove(TouchListener(this, &MergeBoard::OnTouchBegin));
    Gestures::Swipe().Remove(TouchListener(this, &MergeBoard::OnTouchMove));
    Gestures::TouchUp().Remove(TouchListener(this, &MergeBoard::OnTouchEnd));
}

void MergeBoard::ClearGame()
{
    StopListening();
    view.ClearView();
}

void MergeBoard::Update()
{
    if (!isPlaying)
        return;
    // SecondUpdate compares end times with the clock, so an uneven interval does not make the
    // items' timers drift.
    if (Clock::GameTime() - secondUpdateTime >= SecondTickInterval) {
        secondUpdateTime = Clock::GameTime();
        SecondUpdate();
    }

    // A drag, the tutorial or a popup starts the wait for a hint anew; a covered board merely
    // doesn't advance it.
    if (isDragging || screen.IsFtueRunning() || screen.HasPop())
        view.ResetHelpTime();
    else if (!IsCovered())
        view.ProcessHelp();

    if (sameItemEffectTime > 0 && Clock::RealTime() > sameItemEffectTime) {
        // Below zero means that no countdown runs. Cleared first, so the effect comes once for
        // each countdown.
        sameItemEffectTime = -1;
        ShowSameItemEffect();
    }
    if (Clock::RealTime() - containerIdleTime > ContainerIdleInterval) {
        // Restarted even if the effect is left out now, which puts the next chance a full interval
        // later.
        containerIdleTime = Clock::RealTime();
        if (!playingBoosterEffect && !IsCovered())
            view.PlayContainerIdleEffect();
    }
}

void MergeBoard::ShowMergeArea()
{
    if (isPlaying)
        return;
    SetSelectPos(Position::UnAvailablePos);
    OnItemCountChange();
    view.ShowView([this] { StartPlaying(); });
}

void MergeBoard::StartPlaying()
{
    isPlaying = true;
    OnItemCountChange();
}

void MergeBoard::HideMergeArea(bool showHud, Action onComplete)
{
    // Puts a dragged block back while the board still counts as playing and before the view hides.
    EndTouch();
    isPlaying = false;
    view.HideView(showHud, std::move(onComplete));
}
