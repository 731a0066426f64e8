/*
 * Passes the touches of the first finger to the bag or the board, whichever is open, and ends a
 * drag when touches are no longer taken. OnTouchBegin clears touchBeginPos before anything else,
 * and the later steps rely on it to know where the touch began. EndTouch calls CancelDrag, which
 * calls EndDrag, each undoing a further part of the state.
 */
#include "board/MergeLogic.h"
#include "engine/input/Input.h"
#include "framework/GameAudioManager.h"

namespace {
constexpr double DoubleClickInterval = 1;
}

void MergeLogic::OnTouchBegin(const Touch& touch)
{
    if (touch.finger != 0)
        return;
    // Whatever refuses this touch, it must not go on from the cell of an earlier one.
    touchBeginPos.MakeItUnAvailable();
    if (!TakesTouches())
        return;
    draged = false;
    if (isBagOpen)
        OnBagTouchBegin(touch);
    else
        OnAreaTouchBegin(touch);
    // Compares with the last accepted touch on whatever cell: begins at 10.0 and 10.8 make a
    // double click, 10.0 and 11.2 don't. It is set after the begin handlers, so they still see the
    // value of the touch before.
    isDoubleClick = Clock::RealTime() - lastClickTime <= DoubleClickInterval;
    lastClickTime = Clock::RealTime();
}

void MergeLogic::OnTouchMove(const Touch& touch)
{
    if (touch.finger != 0 || touch.overUI || !TakesTouches())
        return;
    if (isBagOpen)
        OnBagTouchMove(touch);
    else
        OnAreaTouchMove(touch);
}

void MergeLogic::OnTouchEnd(const Touch& touch)
{
    if (touch.finger != 0)
        return;
    // Still handled when a window has come up meanwhile, as the drag would otherwise stay open.
    if (!TakesTouches())
        EndTouch();
    else if (isBagOpen)
        OnBagTouchEnd(touch);
    else
        OnAreaTouchEnd(touch);
}

bool MergeLogic::TakesTouches() const
{
    return isPlaying && !mergeScreen->HasPop();
}

// A window came up under the finger.
void MergeLogic::CancelDrag()
{
    if (!isDragging)
        return;
    EndDrag();
    mergeView->ResetSelectBlock(touchBeginPos, true);
}

void MergeLogic::EndTouch()
{
    // Needs the starting cell, so it comes before that cell is made unavailable.
    if (isBagOpen && touchBeginPos.IsAvailable())
        mergeView->ResetSelectBagBlock(touchBeginPos);
    CancelDrag();
    touchBeginPos.MakeItUnAvailable();
}

void MergeLogic::EndDrag()
{
    HideSameItemEffect();
    if (playingBoosterEffect)
        OnDragBoosterEnd();
    isDragging = false;
}

void MergeLogic::SetSelectPos(Position cell, bool hideFrame)
{
    selectPos = cell;
    mergeView->RefreshSelectFrame(cell, hideFrame);
}

void MergeLogic::PlaySelectSound(const Item& item) const
{
    // The lock is asked about first, so a locked item sounds locked even when it came from a
    // reward.
    if (item.giftLock)
        GameAudioManager::PlaySound("sound_taplockcrate");
    else
        GameAudioManager::PlaySound(item.rewardFromId < 1 ? "sound_tapitem" : "sound_tapbubble");
}
