/*
 * Turns a touch on the board into a selection, a drag, a drop or the use of an item. An accepted
 * touch stores its cell in touchBeginPos, and the move and end handlers work from that cell rather
 * than from the one under the finger. Each stage first asks the tutorial, through its own Ftue
 * check, whether the touch is allowed at the current step. The end handler then picks one outcome:
 * the bag, a refused drop, a tap, or a drop on another cell.
 */
#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "engine/input/Input.h"
#include "framework/GameAudioManager.h"

using FtueStep = MergeScreen::FtueStep;

void MergeLogic::OnAreaTouchBegin(const Touch& touch)
{
    const Position cell = GetBlockByTouch(touch.position);
    // The tutorial check comes last because it can complete a step; a touch over the UI or off the
    // grid must not do that.
    if (touch.overUI || !cell.IsAvailable() || !AreaTouchBeginFtue(cell))
        return;
    mergeView->ResetHelpTime();
    mergeView->HideHelp();
    touchBeginPos = cell;
}

bool MergeLogic::AreaTouchBeginFtue(Position cell)
{
    const ItemPtr item = GetAreaItem(cell);
    switch (mergeScreen->GetFtueStep()) {
    case FtueStep::WaitingMerge:
    case FtueStep::DragItemToBag:
        return mergeScreen->CanFtueTouch(cell);
    case FtueStep::WaitingClick:
        return false;
    case FtueStep::WaittingGenerate:
    case FtueStep::WaitingDoubleClickItem:
        return item && mergeScreen->CanFtueTouch(cell);
    case FtueStep::WaitingSelectMergeItem:
        // This step is completed as soon as the right item is touched, without waiting for the
        // release. The cell and the item must both be the ones that the tutorial allows.
        if (!item || !mergeScreen->CanFtueTouch(cell) || !mergeScreen->CanFtueTouchItem(item->Id()))
            return false;
        mergeScreen->OnFtueStepDone();
        return true;
    case FtueStep::WaitingSelectBagGrid:
    case FtueStep::None:
        break;
    }
    return true;
}

void MergeLogic::OnAreaTouchMove(const Touch& touch)
{
    const ItemPtr item = GetAreaItem(touchBeginPos);
    if (!item || item->lockLevel > 0)
        return;
    // The tutorial check, the booster start and the selection belong to the first accepted move of
    // a drag. Once isDragging is set, later moves only carry the block along, even over cells that
    // the tutorial would have refused at the start.
    if (!isDragging) {
        if (!AreaTouchMoveFtue(GetBlockByTouch(touch.position)))
            return;
        if (const auto* special
            = MergeDataManager::Instance()->GetSpecialConfig(item->groupId, item->mergeLevel))
            OnDragBoosterStart(special->item);
        SetSelectPos(touchBeginPos, true);
    }
    mergeView->MoveSelectBlock(touchBeginPos, touch.position);
    isDragging = true;
    // ProcessDoubleClick reads this flag to tell an item dragged away and back to its own cell
    // from a plain tap.
    draged = true;
    StartSameItemEffectCountDown();
}

bool MergeLogic::AreaTouchMoveFtue(Position cell) const
{
    switch (mergeScreen->GetFtueStep()) {
    case FtueStep::WaitingMerge:
    case FtueStep::DragItemToBag:
        return mergeScreen->CanFtueTouch(cell);
    case FtueStep::WaittingGenerate:
    case FtueStep::WaitingDoubleClickItem:
        // These steps want taps, so no drag can start. That is why AreaTouchEndFtue has no block
        // to send back for them.
        return false;
    default:
        return true;
    }
}

void MergeLogic::OnAreaTouchEnd(const Touch& touch)
{
    EndDrag();
    const Position from = touchBeginPos;
    if (!from.IsAvailable())
        return;
    if (touch.overUI) {
        mergeView->ResetSelectBlock(from, true);
        return;
    }
    const ItemPtr item = GetAreaItem(from);
    if (!item) {
        SetSelectPos(Position::UnAvailablePos, true);
        return;
    }
    const Position to = GetBlockByTouch(touch.position);
    // After this line the item is known to be unlocked, since FromLockGrid returns true for every
    // lock level above 0. The tutorial is asked first, so a touch that it refuses makes no lock
    // sound.
    if (!AreaTouchEndFtue(touch, to) || FromLockGrid(*item, to))
        return;
    if (!to.IsAvailable())
        ProcessBag(*item, touch);
    else if (GetGridLockLevel(to) >= 2)
        RefuseDrop(to, "tip_unlock", "");
    else if (to == from)
        ProcessDoubleClick(item);
    else
        DropOnCell(item, to);
}

bool MergeLogic::AreaTouchEndFtue(const Touch& touch, Position to)
{
    switch (mergeScreen->GetFtueStep()) {
    case FtueStep::WaitingMerge:
        if (to != touchBeginPos && mergeScreen->CanFtueMergeTo(to))
            return true;
        break;
    case FtueStep::DragItemToBag:
        if (mergeView->IsInBagBtnArea(touch.position))
            return true;
        break;
    case FtueStep::WaittingGenerate:
    case FtueStep::WaitingDoubleClickItem:
        return mergeScreen->CanFtueTouch(to);
    default:
        return true;
    }
    // Reached only from the merge and the bag step, when the item was released in the wrong place.
    // The step stays open and the player can try again.
    SendBack();
    return false;
}

// A locked item can't be moved; a tap on one answers with a sound.
bool MergeLogic::FromLockGrid(const Item& item, Position to)
{
    // Level 2 and up only plays a sound. Level 1 is also selected, but only if the touch ended
    // where it began; a level 1 item released over another cell is refused silently.
    if (item.lockLevel >= 2)
        GameAudioManager::PlaySound("sound_tapblockbox");
    else if (item.lockLevel == 1 && to == touchBeginPos) {
        SetSelectPos(touchBeginPos);
        GameAudioManager::PlaySound("sound_tapblockbag");
    }
    return item.lockLevel > 0;
}

// The dragged item goes back to its cell and stays selected.
void MergeLogic::SendBack()
{
    mergeView->ResetSelectBlock(touchBeginPos, true);
    SetSelectPos(touchBeginPos);
}

void MergeLogic::RefuseDrop(Position target, const char* tip, const char* blockAnimation)
{
    mergeView->ShowBlockTips(tip, target, blockAnimation, "sound_mergefail");
    SendBack();
}

void MergeLogic::ProcessDoubleClick(const ItemPtr& item)
{
    mergeView->ResetSelectBlock(touchBeginPos, false);
    // The first tap on an item only selects it, and so does a drag that ends on its own cell.
    // Using an item takes a tap on one that is already selected.
    if (!IsSelectPos(touchBeginPos) || draged) {
        SetSelectPos(touchBeginPos);
        mergeView->RefreshItem(touchBeginPos);
        mergeView->PlayBlockClickAnim(touchBeginPos);
        PlaySelectSound(*item);
        return;
    }
    if (UseItem(touchBeginPos, *item)) {
        mergeView->ResetHelpPos();
        return;
    }
    if (mergeScreen->GetFtueStep() == FtueStep::WaitingDoubleClickItem)
        mergeScreen->OnFtueStepDone();
    // Without energy, the refused tap has cleared the selection.
    if (!isDoubleClick && touchBeginPos.IsAvailable())
        SetSelectPos(touchBeginPos);
    PlaySelectSound(*item);
}

// What a tap on the selected item does. Resources and free energy take a quick second tap.
bool MergeLogic::UseItem(Position cell, const Item& item)
{
    // Producing and opening gifts need no quick second tap, so they are tried before the
    // isDoubleClick test. A true result makes ProcessDoubleClick return at once, without selecting
    // the cell again or playing the select sound.
    if (ContainerProduce(cell)) {
        if (mergeScreen->GetFtueStep() == FtueStep::WaittingGenerate)
            mergeScreen->OnFtueStepDone();
        mergeView->RefreshSelectFrame(cell, false);
        return true;
    }
    if (GiftProduce(cell))
        return true;
    if (!isDoubleClick)
        return false;
    if (CollectItem(cell))
        return true;
    constexpr auto InfiniteHeart = MergeData::SpecialGameItem::InfiniteHeart;
    const auto* special = MergeDataManager::Instance()->GetSpecialConfig(item.groupId, item.mergeLevel);
    // The item is used on its own cell, hence the same position twice. With an unlockLevel of 3,
    // an item of level 2 does nothing here and one of level 3 is used.
    return special && special->item == InfiniteHeart && item.mergeLevel >= special->unlockLevel
        && ProcessSpecialItem(cell, cell, InfiniteHeart, item.mergeLevel);
}
