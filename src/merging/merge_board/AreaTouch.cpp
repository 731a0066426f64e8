#include "engine/input/Input.h"
#include "framework/GameAudioManager.h"
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

using FtueStep = MergeScreen::FtueStep;

void MergeBoard::OnAreaTouchBegin(const Touch& touch)
{
    const Position cell = GetBlockByTouch(touch.position);
    if (touch.overUI || !cell.IsAvailable() || !AreaTouchBeginFtue(cell))
        return;
    view.ResetHelpTime();
    view.HideHelp();
    touchBeginPos = cell;
}

bool MergeBoard::AreaTouchBeginFtue(Position cell)
{
    const ItemPtr item = GetAreaItem(cell);
    switch (screen.GetFtueStep()) {
    case FtueStep::WaitingMerge:
    case FtueStep::DragItemToBag:
        return screen.CanFtueTouch(cell);
    case FtueStep::WaitingClick:
        return false;
    case FtueStep::WaittingGenerate:
    case FtueStep::WaitingDoubleClickItem:
        return item && screen.CanFtueTouch(cell);
    case FtueStep::WaitingSelectMergeItem:
        if (!item || !screen.CanFtueTouch(cell) || !screen.CanFtueTouchItem(item->Id()))
            return false;
        // The lesson's end may swallow the rest of this touch, and what is selected takes that for a second tap.
        SetSelectPos(cell);
        PlaySelectSound(*item);
        screen.OnFtueStepDone();
        return false;
    case FtueStep::WaitingSelectBagGrid:
    case FtueStep::None:
        break;
    }
    return true;
}

void MergeBoard::OnAreaTouchMove(const Touch& touch)
{
    const ItemPtr item = GetAreaItem(touchBeginPos);
    if (!item || item->lockLevel > 0)
        return;
    if (!isDragging) {
        if (!AreaTouchMoveFtue(GetBlockByTouch(touch.position)))
            return;
        if (const auto* special
            = MergeDataManager::Instance()->GetSpecialConfig(item->groupId, item->mergeLevel))
            OnDragBoosterStart(special->item);
        SetSelectPos(touchBeginPos, true);
    }
    view.MoveSelectBlock(touchBeginPos, touch.position);
    isDragging = true;
    draged = true;
    StartSameItemEffectCountDown();
}

bool MergeBoard::AreaTouchMoveFtue(Position cell) const
{
    switch (screen.GetFtueStep()) {
    case FtueStep::WaitingMerge:
    case FtueStep::DragItemToBag:
        return screen.CanFtueTouch(cell);
    case FtueStep::WaittingGenerate:
    case FtueStep::WaitingDoubleClickItem:
        return false;
    default:
        return true;
    }
}

void MergeBoard::OnAreaTouchEnd(const Touch& touch)
{
    EndDrag();
    const Position from = touchBeginPos;
    if (!from.IsAvailable())
        return;
    if (touch.overUI) {
        view.ResetSelectBlock(from, true);
        return;
    }
    const ItemPtr item = GetAreaItem(from);
    if (!item) {
        SetSelectPos(Position::UnAvailablePos, true);
        return;
    }
    const Position to = GetBlockByTouch(touch.position);
    if (!AreaTouchEndFtue(to) || FromLockGrid(*item, to))
        return;
    if (!to.IsAvailable())
        DropBeside(*item, touch);
    else if (GetGridLockLevel(to) >= 2)
        RefuseDrop(to, "tip_unlock", "");
    else if (to == from)
        ProcessDoubleClick(item);
    else
        DropOnCell(item, to);
}

bool MergeBoard::AreaTouchEndFtue(Position to)
{
    switch (screen.GetFtueStep()) {
    case FtueStep::WaitingMerge:
        if (to != touchBeginPos && screen.CanFtueMergeTo(to))
            return true;
        break;
    case FtueStep::DragItemToBag:
        if (!to.IsAvailable()) // the bag's button lies beside the board
            return true;
        break;
    case FtueStep::WaittingGenerate:
    case FtueStep::WaitingDoubleClickItem:
        return screen.CanFtueTouch(to);
    default:
        return true;
    }
    SendBack();
    return false;
}

// A locked item can't be moved; a tap on one answers with a sound.
bool MergeBoard::FromLockGrid(const Item& item, Position to)
{
    if (item.lockLevel >= 2)
        GameAudioManager::PlaySound("sound_tapblockbox");
    else if (item.lockLevel == 1 && to == touchBeginPos) {
        SetSelectPos(touchBeginPos);
        GameAudioManager::PlaySound("sound_tapblockbag");
    }
    return item.lockLevel > 0;
}

// The dragged item goes back to its cell and stays selected.
void MergeBoard::SendBack()
{
    view.ResetSelectBlock(touchBeginPos, true);
    SetSelectPos(touchBeginPos);
}

void MergeBoard::RefuseDrop(Position target, const char* tip, const char* blockAnimation)
{
    view.ShowBlockTips(tip, target, blockAnimation, "sound_mergefail");
    SendBack();
}

void MergeBoard::ProcessDoubleClick(const ItemPtr& item)
{
    view.ResetSelectBlock(touchBeginPos, false);
    if (!IsSelectPos(touchBeginPos) || draged) {
        SetSelectPos(touchBeginPos);
        view.RefreshItem(touchBeginPos);
        view.PlayBlockClickAnim(touchBeginPos);
        PlaySelectSound(*item);
        return;
    }
    if (UseItem(touchBeginPos, *item)) {
        view.ResetHelpPos();
        return;
    }
    if (screen.GetFtueStep() == FtueStep::WaitingDoubleClickItem)
        screen.OnFtueStepDone();
    // Without energy, the refused tap has cleared the selection.
    if (!isDoubleClick && touchBeginPos.IsAvailable())
        SetSelectPos(touchBeginPos);
    PlaySelectSound(*item);
}

// Resources take a quick second tap.
bool MergeBoard::UseItem(Position cell, const Item& item)
{
    if (ContainerProduce(cell)) {
        if (screen.GetFtueStep() == FtueStep::WaittingGenerate)
            screen.OnFtueStepDone();
        view.RefreshSelectFrame(cell, false);
        return true;
    }
    return GiftProduce(cell) || (isDoubleClick && CollectItem(cell));
}
