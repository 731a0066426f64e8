/*
 * Keeps a tally of counted items by id and works out from it which ids the orders can collect or
 * finish and which weakly locked cells can be opened. RefreshItemCount rebuilds the tally from the
 * grid, while AddItemCount and RemoveItemCount adjust it and then run OnItemCountChange, which
 * renews the wanted lists. The three Can queries read those stored lists, so they are only as
 * fresh as the last OnItemCountChange; RefreshItemCount by itself does not renew them.
 */
#include "engine/core/Contains.h"
#include "merging/MergeBoard.h"

#include <algorithm>

static void AddOnce(std::vector<int>& ids, int mergeId)
{
    if (!Contains(ids, mergeId))
        ids.push_back(mergeId);
}

bool MergeBoard::IsCounted(const Item& item)
{
    return item.IsFree() && item.groupId >= 0;
}

void MergeBoard::RefreshItemCount()
{
    dictItemCount.Clear();
    CountItems(AreaItems());
}

void MergeBoard::CountItems(const ItemGrid& grid)
{
    for (const ItemPtr& item : grid.Values())
        if (item && IsCounted(*item))
            ++dictItemCount[item->Id()];
}

void MergeBoard::AddItemCount(int mergeId, int count)
{
    dictItemCount[mergeId] += count;
    OnItemCountChange();
}

void MergeBoard::RemoveItemCount(int mergeId, int count)
{
    // An id that isn't held is left alone instead of gaining a negative entry. The entry goes as
    // soon as nothing is left: 2 held less 2 is 0, which is below 1.
    if (int* held = dictItemCount.Find(mergeId); held && (*held -= count) < 1)
        dictItemCount.Remove(mergeId);
    OnItemCountChange();
}

void MergeBoard::OnItemCountChange()
{
    const WantedItems now = FindWantedItems();
    // The view hears of it only when the lists differ, but its background is refreshed either way.
    if (!now.IsSameAs(wantedItems)) {
        wantedItems = now;
        view.OnItemCountChange();
    }
    view.RefreshBg();
}

MergeBoard::WantedItems MergeBoard::FindWantedItems() const
{
    WantedItems wanted;
    for (const std::vector<int>& order : Orders())
        AddOrder(order, wanted);

    std::vector<int> weaklyLocked, free;
    for (const ItemPtr& item : OpenItems().Values()) {
        if (item && item->GetLockType() == BoardItem::LockType::WeakLock)
            AddOnce(weaklyLocked, item->Id());
        else if (item && IsCounted(*item))
            AddOnce(free, item->Id());
    }
    // A weakly locked item counts only when a free one with the same id lies among the open items
    // to merge into it.
    std::ranges::copy_if(weaklyLocked, std::back_inserter(wanted.canUnlockGridID),
        [&free](int mergeId) { return Contains(free, mergeId); });
    return wanted;
}

void MergeBoard::AddOrder(const std::vector<int>& order, WantedItems& wanted) const
{
    std::vector<int> ids;
    bool isComplete = true;
    for (const int mergeId : order) {
        const int held = GetAreaItemCount(mergeId);
        if (held > 0)
            wanted.canCollectID.push_back(mergeId);
        AddOnce(ids, mergeId);
        // The order 5, 5, 7 with one 5 and one 7 held can collect both ids, but 1 is less than the
        // two 5s asked for, so it cannot be finished.
        isComplete = isComplete && held >= std::ranges::count(order, mergeId);
    }
    if (isComplete)
        wanted.canFinishID.insert(wanted.canFinishID.end(), ids.begin(), ids.end());
}

bool MergeBoard::WantedItems::IsSameAs(const WantedItems& other) const
{
    // Order doesn't matter but repeats do, since canCollectID may hold an id once for each time it
    // is asked for.
    return std::ranges::is_permutation(canCollectID, other.canCollectID)
        && std::ranges::is_permutation(canFinishID, other.canFinishID)
        && std::ranges::is_permutation(canUnlockGridID, other.canUnlockGridID);
}

int MergeBoard::GetAreaItemCount(int mergeId) const
{
    const int* count = dictItemCount.Find(mergeId);
    return count ? *count : 0;
}

bool MergeBoard::CanCollect(int mergeId) const
{
    return Contains(wantedItems.canCollectID, mergeId);
}
bool MergeBoard::CanFinishTask(int mergeId) const
{
    return Contains(wantedItems.canFinishID, mergeId);
}
bool MergeBoard::CanUnlockGrid(int mergeId) const
{
    return Contains(wantedItems.canUnlockGridID, mergeId);
}
