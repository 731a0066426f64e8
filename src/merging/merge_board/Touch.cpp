/*
 * Lets only the first finger through to the board, and only while the board plays and the screen
 * takes touches. The ways to end build on each other: EndDrag clears marks and the drag flag,
 * CancelDrag also puts the block back, and EndTouch also forgets the starting cell.
 */
#include "engine/input/Input.h"
#include "framework/GameAudioManager.h"
#include "merging/MergeBoard.h"

namespace {
constexpr double DoubleClickInterval = 1;
}

void MergeBoard::OnTouchBegin(const Touch& touch)
{
    if (touch.finger != 0)
        return;
    // Whatever refuses this touch, it must not go on from the cell of an earlier one.
    touchBeginPos.MakeItUnAvailable();
    if (!TakesTouches())
        return;
    draged = false;
    OnAreaTouchBegin(touch);
    // Compared before lastClickTime is renewed. OnAreaTouchBegin has already run and saw the
    // previous touch's value. Of three quick taps, both the second and the third count as double.
    isDoubleClick = Clock::RealTime() - lastClickTime <= DoubleClickInterval;
    lastClickTime = Clock::RealTime();
}

void MergeBoard::OnTouchMove(const Touch& touch)
{
    if (touch.finger == 0 && !touch.overUI && TakesTouches())
        OnAreaTouchMove(touch);
}

void MergeBoard::OnTouchEnd(const Touch& touch)
{
    if (touch.finger != 0)
        return;
    // If touches were shut off while the finger was down, the drag is called off instead of being
    // left hanging.
    if (TakesTouches())
        OnAreaTouchEnd(touch);
    else
        EndTouch();
}

bool MergeBoard::TakesTouches() const
{
    return isPlaying && screen.TakesTouches();
}

// A window came up under the finger.
void MergeBoard::CancelDrag()
{
    if (!isDragging)
        return;
    EndDrag();
    view.ResetSelectBlock(touchBeginPos, true);
}

void MergeBoard::EndTouch()
{
    CancelDrag();
    // Last, because CancelDrag needs the cell to know where the block belongs.
    touchBeginPos.MakeItUnAvailable();
}

void MergeBoard::EndDrag()
{
    HideSameItemEffect();
    if (playingBoosterEffect)
        OnDragBoosterEnd();
    isDragging = false;
}

void MergeBoard::SetSelectPos(Position cell, bool hideFrame)
{
    selectPos = cell;
    view.RefreshSelectFrame(cell, hideFrame);
}

void MergeBoard::PlaySelectSound(const Item& item) const
{
    if (item.giftLock)
        GameAudioManager::PlaySound("sound_taplockcrate");
    else
        GameAudioManager::PlaySound(item.rewardFromId < 1 ? "sound_tapitem" : "sound_tapbubble");
}
