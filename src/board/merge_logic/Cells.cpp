/*
 * Reads, writes and searches the cells of the two item grids, board and bag. Items(flag) picks the
 * grid, and several searches use whichever one is open on screen. An unavailable position stands
 * for "no cell": reads give null for it, searches return it when they find nothing, and an item
 * written to it is queued rather than dropped.
 */
#include "board/MergeLogic.h"
#include "merging/MergeDataManager.h"

#include <algorithm>

namespace {
bool IsEmpty(const UserMergeData::MergeItemPtr& item)
{
    return !item;
}

// Free or weakly locked: an item that the player sees.
bool IsShown(const UserMergeData::MergeItem& item)
{
    const auto lock = item.GetLockType();
    return lock == UserMergeData::LockType::Normal || lock == UserMergeData::LockType::WeakLock;
}
}

MergeLogic::ItemPtr MergeLogic::GetMergeItem(Position cell, bool fromBag) const
{
    return cell.IsAvailable() ? Items(fromBag)[cell] : nullptr;
}

void MergeLogic::RefreshCell(Position cell) const
{
    if (isBagOpen)
        mergeView->RefreshBag(cell);
    else
        mergeView->RefreshItem(cell);
}

int MergeLogic::GetBagLockLevel(Position cell) const
{
    return userMergeData->bagLockInfos[cell];
}

bool MergeLogic::AddMergeItem(Position cell, int group, int level, bool toBag)
{
    return MakeItem(Items(toBag), cell, group, level);
}

void MergeLogic::SetMergeItem(Position cell, int group, int level, bool toBag)
{
    // With no cell to put it in, the item becomes a waiting reward, so the player doesn't lose it.
    if (!cell.IsAvailable()) {
        AddRewardItem(MergeReward::Item(MergeDataManager::GetMergeId(group, level)), true, "");
        return;
    }
    PutItem(Items(toBag), cell, nullptr);
    MakeItem(Items(toBag), cell, group, level);
}

void MergeLogic::SetMergeItem(Position cell, ItemPtr item, bool toBag)
{
    // Writing null only clears a cell; for an unavailable position there is then nothing to do.
    if (cell.IsAvailable())
        PutItem(Items(toBag), cell, std::move(item));
    else if (item)
        QueueDisplaced(*item);
}

Position MergeLogic::GetEmptyAreaPos() const
{
    return userMergeData->mergeItems.FindFirst(IsEmpty);
}

Position MergeLogic::GetEmptyBagPos() const
{
    const auto isFree = [this](Position cell) {
        // An empty cell isn't enough in the bag, since locked cells hold no item either. A lock of
        // 0 or less counts as open.
        return userMergeData->bagLockInfos[cell] <= 0 && !userMergeData->bagItems[cell];
    };
    const auto found = std::ranges::find_if(BoardCells, isFree);
    return found == BoardCells.end() ? Position::UnAvailablePos : *found;
}

Position MergeLogic::GetAvalibleBlockPos() const
{
    const auto fitsBag = [](const ItemPtr& item) {
        return item && item->IsFree()
            && item->GetMergeItemType() != UserMergeData::MergeItemType::ContainerBag;
    };
    const auto isSpared = [&](const ItemPtr& item) {
        return fitsBag(item)
            && !MergeDataManager::Instance()->GetContainerConfig(item->groupId, item->mergeLevel);
    };
    // Two passes: first an item that isn't a producer, then any free item. A producer is thus
    // offered only when there is nothing else, and a basket not at all.
    const Position spared = Items(isBagOpen).FindFirst(isSpared);
    return spared.IsAvailable() ? spared : Items(isBagOpen).FindFirst(fitsBag);
}

MergeLogic::Cells MergeLogic::GetMergeItemPos(int group, int level) const
{
    return GetMergeItemPos(MergeDataManager::GetMergeId(group, level), isBagOpen);
}

MergeLogic::Cells MergeLogic::GetMergeItemPos(int mergeId, bool fromBag) const
{
    // Weakly locked items are included here because the player can see them. FindAllItemPos asks
    // for free ones instead, which suits callers that spend what they find.
    return Items(fromBag).FindAll(
        [mergeId](const ItemPtr& item) { return item && item->Id() == mergeId && IsShown(*item); });
}

MergeLogic::Cells MergeLogic::FindAllItemPos(int mergeId, bool inBag) const
{
    return Items(inBag).FindAll(
        [mergeId](const ItemPtr& item) { return item && item->Id() == mergeId && item->IsFree(); });
}

MergeLogic::Cells MergeLogic::GetItemPosByGroup(int group, bool inBag) const
{
    // Locks are ignored, so callers that need movable items must check that themselves, as
    // FindProducers does.
    return Items(inBag).FindAll([group](const ItemPtr& item) { return item && item->groupId == group; });
}

MergeLogic::Cells MergeLogic::GetMergeBlock(const std::vector<int>& mergeIds) const
{
    Cells found;
    // The result follows the order of mergeIds, not of the board, and an id listed twice gives its
    // cells twice. Locked items are included.
    for (const int mergeId : mergeIds)
        std::ranges::copy(userMergeData->mergeItems.FindAll(
                              [mergeId](const ItemPtr& item) { return item && item->Id() == mergeId; }),
            std::back_inserter(found));
    return found;
}

std::vector<BlockView*> MergeLogic::GetMergeBlockView(const std::vector<int>& mergeIds) const
{
    std::vector<BlockView*> blocks;
    for (const Position cell : GetMergeBlock(mergeIds))
        blocks.push_back(GetMergeBlockView(cell));
    return blocks;
}

int MergeLogic::GetEmptyAreaCount() const
{
    return userMergeData->mergeItems.CountIf(IsEmpty);
}

int MergeLogic::GetGameSpace() const
{
    // Counts the cells that aren't blocked by a locked item: 10 empty cells, 20 free items and 5
    // locked ones give 30.
    return userMergeData->mergeItems.CountIf([](const ItemPtr& item) { return !item || item->IsFree(); });
}

int MergeLogic::GetBagGridCount() const
{
    // Counts open cells whether or not they hold an item, so this is the size of the bag and not
    // the room left in it.
    return userMergeData->bagLockInfos.CountIf([](int lock) { return lock == 0; });
}

int MergeLogic::GetBagItemCount() const
{
    return userMergeData->bagItems.CountIf(std::not_fn(IsEmpty));
}
