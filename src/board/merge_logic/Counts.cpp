/*
 * Keeps the item counts of the board and the bag, reports merged items to analytics, and sums up
 * what orders want and what a group has. A new item passes through AddItemCount, which may report
 * it, then lets the base class count it, and only then lets the orders react to it.
 */
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"

#include <fmt/format.h>

static constexpr int LowestReportedLevel = 5;

void MergeLogic::RefreshItemCount()
{
    MergeBoard::RefreshItemCount();
    CountItems(userMergeData->bagItems);
}

void MergeLogic::AddItemCount(int mergeId, int count)
{
    const auto& items = *MergeDataManager::Instance();
    const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
    if (level >= LowestReportedLevel && !items.GetSpecialConfig(group, level)
        && !items.GetCollectConfig(group, level))
        MergeItemAnalytics(group, level);
    MergeBoard::AddItemCount(mergeId, count);
    if (auto* orders = MergeTaskManager::Instance())
        orders->TryCreateCoverTask(mergeId);
}

std::vector<std::vector<int>> MergeLogic::Orders() const
{
    // An order without collects still gets its empty list, so the indexes match those of
    // currentTasks.
    std::vector<std::vector<int>> wanted;
    if (const auto* orders = MergeTaskManager::Instance())
        for (const TaskItemPtr& order : orders->currentTasks) {
            std::vector<int>& ids = wanted.emplace_back();
            for (const MergeTask::CollectItem& collect : order->collects)
                ids.push_back(collect.mergeId);
        }
    return wanted;
}

// Low levels are reported in bundles: every fourth level 5, every second level 6.
void MergeLogic::MergeItemAnalytics(int group, int level)
{
    constexpr int LevelCount = 20;
    if (level >= LevelCount)
        return;
    std::vector<int>& made = mergeAnalytics[group];
    // Fills a new list with zeros. Later calls find it at full size and leave its counts alone.
    made.resize(LevelCount);
    // Level 7 already gives 1. From level 8 the shift would be negative, so 1 is written out.
    const int threshold = level < 8 ? 1 << (7 - level) : 1;
    if (++made[level] < threshold)
        return;
    // The event carries the bundle's size, so the sums match the items made. An unfinished bundle
    // waits in mergeAnalytics.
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
            // A new best level starts its own count again, and the first item sets it whatever its
            // level. Levels 2, 3, 3 end with count 3, maxLevel 3 and maxLevelCount 2.
            if (++info.count == 1 || item->mergeLevel > info.maxLevel) {
                info.maxLevel = item->mergeLevel;
                info.maxLevelCount = 0;
            }
            if (item->mergeLevel == info.maxLevel)
                ++info.maxLevelCount;
        }
    return info;
}
