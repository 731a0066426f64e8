/*
 * Routes touches to the bag while it is open and to the board otherwise, and handles those on the
 * bag. As on the board, touchBeginPos remembers where an accepted touch began, and the end handler
 * decides between selecting, swapping, paying for a locked cell and taking the item out to the
 * board. A dragged block that ends up nowhere useful is put back in its cell.
 */
#include "board/MergeLogic.h"
#include "engine/input/Input.h"
#include "merging/MergeDataManager.h"

using FtueStep = MergeScreen::FtueStep;

// While the bag is open, it gets the touches.
void MergeLogic::OnAreaTouchBegin(const Touch& touch)
{
    isBagOpen ? OnBagTouchBegin(touch) : MergeBoard::OnAreaTouchBegin(touch);
}

void MergeLogic::OnAreaTouchMove(const Touch& touch)
{
    isBagOpen ? OnBagTouchMove(touch) : MergeBoard::OnAreaTouchMove(touch);
}

void MergeLogic::OnAreaTouchEnd(const Touch& touch)
{
    isBagOpen ? OnBagTouchEnd(touch) : MergeBoard::OnAreaTouchEnd(touch);
}

void MergeLogic::EndTouch()
{
    // The bag block is put back before the base class ends the touch, while touchBeginPos still
    // says which block it is.
    if (isBagOpen && touchBeginPos.IsAvailable())
        mergeView->ResetSelectBagBlock(touchBeginPos);
    MergeBoard::EndTouch();
}

void MergeLogic::OnBagTouchBegin(const Touch& touch)
{
    const Position cell = GetBlockByTouch(touch.position);
    const FtueStep step = mergeScreen->GetFtueStep();
    if (touch.overUI || !cell.IsAvailable() || step == FtueStep::WaitingClick)
        return;
    // The tutorial step is completed by touching the right cell; touches on other cells are
    // dropped until then.
    if (step == FtueStep::WaitingSelectBagGrid) {
        if (!mergeScreen->CanFtueTouch(cell))
            return;
        mergeScreen->OnFtueStepDone();
    }
    touchBeginPos = cell;
}

void MergeLogic::OnBagTouchMove(const Touch& touch)
{
    if (!GetBagItem(touchBeginPos) || GetBagLockLevel(touchBeginPos) >= 1)
        return;
    mergeView->MoveBagBlock(touchBeginPos, touch.position);
    // The selection is cleared while dragging. OnBagTouchEnd sets it again where the item lands,
    // or on its own cell if it is released there.
    SetSelectPos(Position::UnAvailablePos);
}

void MergeLogic::OnBagTouchEnd(const Touch& touch)
{
    const Position from = touchBeginPos;
    if (!from.IsAvailable())
        return;
    const bool hasItem = GetBagItem(from) != nullptr;
    const Position to = GetBlockByTouch(touch.position);
    const bool isOnBagButton = mergeView->IsInBagBtnArea(touch.position);
    // The order of these branches matters: the UI and the tutorial come before any change to the
    // bag. During the DragItemToBag step, only a release over the bag button gets past the second
    // test.
    if (touch.overUI)
        mergeView->ResetSelectBagBlock(from);
    else if (mergeScreen->GetFtueStep() == FtueStep::DragItemToBag && !isOnBagButton) {
        mergeView->ResetSelectBagBlock(from);
        SetSelectPos(from);
    } else if (!to.IsAvailable()) {
        // The bag button lies outside the grid, so taking an item out is tried here. If the board
        // is full, TakeOutOfBag returns false and the block goes back.
        if (hasItem && !(isOnBagButton && TakeOutOfBag(from)))
            mergeView->ResetSelectBagBlock(from);
    } else if (to == from)
        SelectBagCell(from);
    else if (GetBagLockLevel(to) >= 1) {
        // Dropping the wanted item on a cell at level 1 pays for it and selects that cell. At
        // level 2, or with another item, the block returns.
        if (GetBagLockLevel(to) == 1 && UnlockBagByTouch(to))
            SetSelectPos(to);
        else if (hasItem)
            mergeView->ResetSelectBagBlock(from);
    } else if (hasItem) {
        ExchangeBagItem(from, to);
        SetSelectPos(to);
    }
}

bool MergeLogic::TakeOutOfBag(Position from)
{
    const Position free = GetEmptyAreaPos();
    if (free.IsAvailable())
        PushToArea(from, free);
    // The view is told of a failure as well; free is then the unavailable position.
    mergeView->OnPushToBag(free.IsAvailable(), free);
    if (free.IsAvailable() && mergeScreen->GetFtueStep() == FtueStep::DragItemToBag)
        mergeScreen->OnFtueStepDone();
    return free.IsAvailable();
}

// Items and the cells that can be opened next can be selected.
void MergeLogic::SelectBagCell(Position cell)
{
    mergeView->ResetSelectBagBlock(cell);
    const int lock = GetBagLockLevel(cell);
    const bool isSelectable = lock == 1 || (lock == 0 && GetBagItem(cell));
    SetSelectPos(isSelectable ? cell : Position::UnAvailablePos);
}

// The dragged item pays for a locked cell that asks for it.
bool MergeLogic::UnlockBagByTouch(Position cell)
{
    const ItemPtr item = GetBagItem(touchBeginPos);
    const auto* lock = MergeDataManager::Instance()->GetBagLockItem(cell);
    if (!item || lock->unlockType != MergeBagConfig::UnlockType::ByItem || lock->mergeId != item->Id())
        return false;
    // The item is spent before it is counted. Each drop pays for one, so a cell that still owes 3
    // takes three drops.
    SetMergeItem(touchBeginPos, nullptr, true);
    mergeView->RefreshBag(touchBeginPos);
    PayForBagCell(cell, 1);
    LogUnlockBagEvent();
    return true;
}
