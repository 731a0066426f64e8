/*
 * Settles what happens when a dragged item is let go over a cell: it merges with its twin, is used
 * on the other item, is refused, or changes places. DropOnCell asks DropOnItem first and swaps
 * only when that answers false. The dragged item is known by touchBeginPos, which must still name
 * its cell at this point.
 */
#include "merging/MergeBoard.h"
#include "merging/MergeDataManager.h"

namespace {
using ItemType = BoardItem::MergeItemType;

bool IsOpened(const BoardItem& gift)
{
    return !gift.giftLock && gift.giftCd == 0;
}
}

void MergeBoard::DropBeside(const Item&, const Touch&)
{
    view.ResetSelectBlock(touchBeginPos, true);
}

void MergeBoard::DropOnCell(const ItemPtr& item, Position to)
{
    const ItemPtr target = GetAreaItem(to);
    if (target && DropOnItem(*item, *target, to))
        return;
    // A swap would move the locked item out of its cell, so it is refused here.
    if (target && !target->IsFree()) {
        RefuseDrop(to, "tip_unlock", "ContainerNotGenerate");
        return;
    }
    ExchangeMergeItem(touchBeginPos, to);
    SetSelectPos(to);
    view.ResetHelpPos();
}

// False when the two have nothing to do with each other and would change places.
bool MergeBoard::DropOnItem(const Item& item, Item& target, Position to)
{
    // Comes before the comparison of ids, so that two equal bags never merge.
    if (item.GetMergeItemType() == ItemType::ContainerBag)
        return false;
    if (target.IsFree() && (item.IsRunningBubble() || target.IsRunningBubble()))
        return false;
    if (item.Id() == target.Id()) {
        DropOnTwin(item, target, to);
        return true;
    }
    return UseOn(item, target, to);
}

void MergeBoard::DropOnTwin(const Item& item, Item& target, Position to)
{
    const auto& items = *MergeDataManager::Instance();
    // Refused before anything changes, because there is no next level to go to.
    if (item.mergeLevel == items.GetGroupMaxLevel(item.groupId)) {
        RefuseDrop(to, "tip_maxlevel", "ContainerNotGenerate");
        return;
    }
    const auto* gift = items.GetGiftConfig(item.groupId, item.mergeLevel);
    if (gift && gift->lockTime > 0) {
        if (IsOpened(item) || IsOpened(target)) {
            SendBack();
            return;
        }
        // Whatever was unlocking starts anew.
        target.giftCd = 0;
        target.giftLock = true;
    }

    // Has to be read before the lock is lifted below. It tells MergeItem whether to take two items
    // off the tally or only the dragged one.
    const bool wasFree = target.IsFree();
    if (!wasFree) {
        SetGridLockLevel(to, 0);
        view.UnlockGrid(to);
    }
    MergeItem(touchBeginPos, to, wasFree);
    if (screen.GetFtueStep() == MergeScreen::FtueStep::WaitingMerge)
        screen.OnFtueStepDone();
    GenMergedRewards(to);
    SetSelectPos(to);
    view.ResetHelpPos();
}

void MergeBoard::ExchangeMergeItem(Position a, Position b)
{
    // The target cell may be empty; its null then moves to the first cell. The tally stays as it
    // is, since nothing leaves the grid.
    std::swap(AreaItems()[a], AreaItems()[b]);
    view.ExchangeBlock(a, b);
}
