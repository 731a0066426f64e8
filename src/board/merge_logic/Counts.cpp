#include "board/MergeDataManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "engine/core/Contains.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr int LowestReportedLevel = 5;

void AddOnce(std::vector<int>& ids, int mergeId)
{
    if (!Contains(ids, mergeId))
        ids.push_back(mergeId);
}
}

// What the item counts hold: bubbles and locked items are none of the player's yet.
bool MergeLogic::IsCounted(const Item& item)
{
    return item.IsFree() && item.groupId >= 0;
}

void MergeLogic::RefreshItemCount()
{
    dictItemCount.Clear();
    for (const bool inBag : { false, true })
        for (const ItemPtr& item : Items(inBag).Values())
            if (item && IsCounted(*item))
                ++dictItemCount[item->Id()];
}

void MergeLogic::AddItemCount(int mergeId, int count)
{
    dictItemCount[mergeId] += count;
    const auto& items = *MergeDataManager::Instance();
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    if (level >= LowestReportedLevel && !items.GetSpecialConfig(group, level)
        && !items.GetCollectConfig(group, level))
        MergeItemAnalytics(group, level);
    OnItemCountChange();
    if (auto* orders = MergeTaskManager::Instance())
        orders->TryCreateCoverTask(mergeId);
}

void MergeLogic::RemoveItemCount(int mergeId, int count)
{
    if (int* held = dictItemCount.Find(mergeId); held && (*held -= count) < 1)
        dictItemCount.Remove(mergeId);
    OnItemCountChange();
}

void MergeLogic::OnItemCountChange()
{
    const WantedItems now = FindWantedItems();
    if (!now.IsSameAs(wantedItems)) {
        wantedItems = now;
        mergeView->OnItemCountChange();
    }
    mergeView->RefreshBg();
}

MergeLogic::WantedItems MergeLogic::FindWantedItems() const
{
    WantedItems wanted;
    if (const auto* orders = MergeTaskManager::Instance())
        for (const TaskItemPtr& order : orders->currentTasks)
            AddWantedItems(*order, wanted);

    std::vector<int> weaklyLocked, free;
    for (const ItemPtr& item : Items(isBagOpen).Values()) {
        if (item && item->GetLockType() == UserMergeData::LockType::WeakLock)
            AddOnce(weaklyLocked, item->Id());
        else if (item && IsCounted(*item))
            AddOnce(free, item->Id());
    }
    std::ranges::copy_if(weaklyLocked, std::back_inserter(wanted.canUnlockGridID),
        [&free](int mergeId) { return Contains(free, mergeId); });
    return wanted;
}

void MergeLogic::AddWantedItems(const MergeTask::TaskItem& order, WantedItems& wanted) const
{
    std::vector<int> ids;
    bool isComplete = true;
    for (const MergeTask::CollectItem& collect : order.collects) {
        const int held = GetAreaItemCount(collect.mergeId);
        if (held > 0)
            wanted.canCollectID.push_back(collect.mergeId);
        AddOnce(ids, collect.mergeId);
        isComplete = isComplete
            && held >= std::ranges::count(order.collects, collect.mergeId, &MergeTask::CollectItem::mergeId);
    }
    if (isComplete)
        wanted.canFinishID.insert(wanted.canFinishID.end(), ids.begin(), ids.end());
}

bool MergeLogic::WantedItems::IsSameAs(const WantedItems& other) const
{
    return std::ranges::is_permutation(canCollectID, other.canCollectID)
        && std::ranges::is_permutation(canFinishID, other.canFinishID)
        && std::ranges::is_permutation(canUnlockGridID, other.canUnlockGridID);
}

int MergeLogic::GetAreaItemCount(int mergeId) const
{
    const int* count = dictItemCount.Find(mergeId);
    return count ? *count : 0;
}

bool MergeLogic::CanCollect(int mergeId) const
{
    return Contains(wantedItems.canCollectID, mergeId);
}
bool MergeLogic::CanFinishTask(int mergeId) const
{
    return Contains(wantedItems.canFinishID, mergeId);
}
bool MergeLogic::CanUnlockGrid(int mergeId) const
{
    return Contains(wantedItems.canUnlockGridID, mergeId);
}

// Low levels are reported in bundles: every fourth level 5, every second level 6.
void MergeLogic::MergeItemAnalytics(int group, int level)
{
    constexpr int LevelCount = 20;
    if (level >= LevelCount)
        return;
    std::vector<int>& made = mergeAnalytics[group];
    made.resize(LevelCount);
    const int threshold = level < 8 ? 1 << (7 - level) : 1;
    if (++made[level] < threshold)
        return;
    made[level] = 0;
    QuillvanePlugin::GA.LogSumEvent(fmt::format("MergerItem:{}:{}", group, level), threshold, threshold);
}

MergeLogic::ContainerInfo MergeLogic::GetContainerInfo(int group) const
{
    ContainerInfo info;
    for (const bool inBag : { false, true })
        for (const ItemPtr& item : Items(inBag).Values()) {
            if (!item || item->groupId != group || !item->IsFree())
                continue;
            if (++info.count == 1 || item->mergeLevel > info.maxLevel) {
                info.maxLevel = item->mergeLevel;
                info.maxLevelCount = 0;
            }
            if (item->mergeLevel == info.maxLevel)
                ++info.maxLevelCount;
        }
    return info;
}
