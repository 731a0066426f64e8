#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"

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

int MergeLogic::GetGridLockLevel(Position cell) const
{
    const ItemPtr item = GetMergeItem(cell);
    return item ? item->lockLevel : 0;
}

int MergeLogic::GetBagLockLevel(Position cell) const
{
    return userMergeData->bagLockInfos[cell];
}

void MergeLogic::SetMergeItem(Position cell, int group, int level, bool toBag)
{
    if (!cell.IsAvailable()) {
        AddRewardItem(MergeReward::Item(MergeDataManager::GetMergeId(group, level)), true, "");
        return;
    }
    if (const ItemPtr old = GetMergeItem(cell, toBag); old && IsCounted(*old))
        RemoveItemCount(old->Id(), 1);
    AddMergeItem(cell, group, level, toBag);
}

void MergeLogic::SetMergeItem(Position cell, ItemPtr item, bool toBag)
{
    if (!cell.IsAvailable()) {
        if (item)
            AddRewardItem(MergeReward::Item(item->Id()), true, "");
        return;
    }
    const ItemPtr old = std::exchange(Items(toBag)[cell], item);
    if (old && IsCounted(*old))
        RemoveItemCount(old->Id(), 1);
    if (item && IsCounted(*item))
        AddItemCount(item->Id(), 1);
}

void MergeLogic::SetItemProducts(
    Position cell, const std::vector<MergeData::ProductItem>& products, bool fixedOrder)
{
    SetItemProducts(cell, MergeDataManager::Instance()->GetMergeRewardProducts(products, fixedOrder));
}

void MergeLogic::SetItemProducts(Position cell, std::vector<int> products)
{
    const ItemPtr item = GetMergeItem(cell);
    if (!item)
        return;
    item->products = std::move(products);
    if (MergeDataManager::Instance()->GetContainerConfig(item->groupId, item->mergeLevel))
        item->containerCdPart.clear();
}

Position MergeLogic::GetEmptyAreaPos() const
{
    return userMergeData->mergeItems.FindFirst(IsEmpty);
}

Position MergeLogic::GetEmptyBagPos() const
{
    const auto isFree = [this](Position cell) {
        return userMergeData->bagLockInfos[cell] <= 0 && !userMergeData->bagItems[cell];
    };
    const auto found = std::ranges::find_if(BoardCells, isFree);
    return found == BoardCells.end() ? Position::UnAvailablePos : *found;
}

Position MergeLogic::GetNearestEmptyPos(Position target) const
{
    if (!target.IsAvailable())
        return Items(isBagOpen).FindFirst(IsEmpty);
    const Cells empty = Items(isBagOpen).FindAll(IsEmpty);
    const auto nearest = std::ranges::min_element(
        empty, {}, [target](Position cell) { return Position::GetSqrtDistance(cell, target); });
    return nearest == empty.end() ? Position::UnAvailablePos : *nearest;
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
    const Position spared = Items(isBagOpen).FindFirst(isSpared);
    return spared.IsAvailable() ? spared : Items(isBagOpen).FindFirst(fitsBag);
}

MergeLogic::Cells MergeLogic::GetMergeItemPos(int group, int level) const
{
    return GetMergeItemPos(MergeDataManager::GetMergeId(group, level), isBagOpen);
}

MergeLogic::Cells MergeLogic::GetMergeItemPos(int mergeId, bool fromBag) const
{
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
    return Items(inBag).FindAll([group](const ItemPtr& item) { return item && item->groupId == group; });
}

MergeLogic::Cells MergeLogic::GetMergeBlock(const std::vector<int>& mergeIds) const
{
    Cells found;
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

bool MergeLogic::HasEmptyPos() const
{
    return Items(isBagOpen).FindFirst(IsEmpty).IsAvailable();
}

int MergeLogic::GetEmptyAreaCount() const
{
    return userMergeData->mergeItems.CountIf(IsEmpty);
}

int MergeLogic::GetGameSpace() const
{
    return userMergeData->mergeItems.CountIf([](const ItemPtr& item) { return !item || item->IsFree(); });
}

int MergeLogic::GetBagGridCount() const
{
    return userMergeData->bagLockInfos.CountIf([](int lock) { return lock == 0; });
}

int MergeLogic::GetBagItemCount() const
{
    return userMergeData->bagItems.CountIf(std::not_fn(IsEmpty));
}
