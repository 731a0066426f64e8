#include "economy/ItemChains.h"

#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/ItemValueManager.h"
#include "economy/NewChainManager.h"
#include "engine/core/Contains.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"

#include <algorithm>
#include <fmt/format.h>
#include <numeric>

using ChainTree = ChainSettingData::ChainTree;

ItemChains* ItemChains::InForce()
{
    if (ChainSettingData::Instance->isNewRule)
        return NewChainManager::Instance();
    return ChainManager::Instance();
}

float ItemChains::PriceFactor(int group)
{
    const ItemChains* chains = InForce();
    return ItemValueManager::UseNewConfig() || !chains ? 1 : chains->GetDifficultScore(group);
}

void ItemChains::SaveUserData()
{
    if (std::exchange(waittingSave, false))
        WriteData();
}

float ItemChains::GetAverangeDifficult() const
{
    const std::vector<int> groups = GetCurrentChains();
    if (groups.empty())
        return 1;
    const float sum = std::accumulate(groups.begin(), groups.end(), 0.f,
        [this](float total, int group) { return total + GetDifficultScore(group); });
    return sum / static_cast<float>(groups.size());
}

int ItemChains::GetContainerId(int group) const
{
    const auto makesIt = [group](const ChainTree& tree) { return Contains(tree.coverGroupId, group); };
    const ChainSettingData& settings = *ChainSettingData::Instance;
    for (const ChainTree* tree : settings.GetCurrentTrees())
        if (makesIt(*tree))
            return tree->containerGroupId;
    const auto found = std::ranges::find_if(settings.chainTree, makesIt);
    return found == settings.chainTree.end() ? -1 : found->containerGroupId;
}

const MergeTask::TaskItem* ItemChains::NextLaterTask(int containerGroup, int& index)
{
    const ChainTree* tree = ChainSettingData::Instance->GetTree(containerGroup);
    if (!tree || index < 0 || index >= static_cast<int>(tree->taskItemLater.size()))
        return nullptr;
    SaveData();
    return &tree->taskItemLater[index++];
}

bool ItemChains::IsCovered(int containerGroup, int group)
{
    const ChainTree* tree = ChainSettingData::Instance->GetTree(containerGroup);
    return containerGroup == group || (tree && Contains(tree->coverGroupId, group));
}

bool ItemChains::IsAtTopLevel(int containerGroup)
{
    return MergeLogic::Instance()->GetMaxInfoLevel(containerGroup)
        >= MergeDataManager::Instance()->GetGroupMaxLevel(containerGroup);
}

void ItemChains::TrackStart(int containerGroup, const std::string& state)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("StartDisuse:{}:{}", containerGroup, state));
    ZazazEderidezIduvarive::Track_disuse_tree(containerGroup, "Start", state);
}

void ItemChains::TrackFinish(int containerGroup)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("FinishDisuse:{}", containerGroup));
    ZazazEderidezIduvarive::Track_disuse_tree(containerGroup, "Finish", "");
}
