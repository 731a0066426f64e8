#include "economy/ItemManualManager.h"

#include "board/MergeLogic.h"
#include "economy/MergeItemSortSettingData.h"
#include "engine/core/Contains.h"
#include "merging/MergeDataManager.h"
#include "shell/ModuleSwitch.h"

#include <algorithm>

namespace {
bool IsOpen()
{
    return ModuleSwitch::Instance->ManualReward.IsActive();
}

const std::vector<int>& Or(const std::vector<int>& list, const std::vector<int>& other)
{
    return list.empty() ? other : list;
}
}

ItemManualManager::ItemManualManager()
    : SingleInstance(RefuseSecond { "重复的单例：ItemManualManager" })
{
    const MergeItemSortSettingData& order = *MergeItemSortSettingData::Instance;
    const MergeDataManager& items = *MergeDataManager::Instance();
    groups = { Or(order.item, items.GetNormalGroups()), Or(order.container, items.GetContainerGroups()),
        Or(order.gift, items.GetGiftGroups(false)), Or(order.booster, items.GetSpecialGroups()) };
}

int ItemManualManager::TotalCount() const
{
    return std::accumulate(counts.begin(), counts.end(), 0);
}

void ItemManualManager::LoadData()
{
    counts = {};
    if (!IsOpen())
        return;
    for (const auto& [mergeId, state] : MergeLogic::Instance()->userMergeData->mergedInfos)
        if (state == BookState::Merged)
            ChangeCount(mergeId, 1);
    OnClaimDataChange();
}

void ItemManualManager::OnItemMerged(int mergeId)
{
    if (!IsOpen())
        return;
    ChangeCount(mergeId, 1);
    OnClaimDataChange();
}

void ItemManualManager::OnItemClaimed(int mergeId)
{
    if (!IsOpen())
        return;
    ChangeCount(mergeId, -1);
    OnClaimDataChange();
}

void ItemManualManager::ChangeCount(int mergeId, int difference)
{
    const auto page = std::ranges::find_if(
        groups, [group = MergeDataManager::GetMergeGroupId(mergeId)](const auto& list) {
            return Contains(list, group);
        });
    if (page != groups.end())
        counts[static_cast<std::size_t>(page - groups.begin())] += difference;
}
