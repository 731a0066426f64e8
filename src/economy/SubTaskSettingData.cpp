#include "economy/SubTaskSettingData.h"

#include "economy/ChainSettingData.h"
#include "engine/core/JsonRecords.h"
#include "merging/ItemGroups.h"

#include <algorithm>

void SubTaskSettingData::Load()
{
    Instance = RuntimeLoad<SubTaskSettingData>();
}

bool SubTaskSettingData::InRange(int group, int level)
{
    const auto allows = [group, level](int mergeId) {
        return ItemGroup::Of(mergeId) == group && ItemGroup::LevelOf(mergeId) >= level;
    };
    const auto trees = ChainSettingData::Instance->GetCurrentTrees();
    return std::ranges::any_of(
        trees, [&allows](const auto* tree) { return std::ranges::any_of(tree->subTaskId, allows); });
}
