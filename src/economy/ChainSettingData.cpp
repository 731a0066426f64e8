/*
 * Loads the chain settings and looks up trees by producer group, also for the chains that the
 * player has under the rule in force.
 */
#include "economy/ChainSettingData.h"

#include "economy/ItemChains.h"
#include "engine/core/JsonRecords.h"

#include <algorithm>

void ChainSettingData::Load()
{
    Instance = RuntimeLoad<ChainSettingData>();
}

const ChainSettingData::ChainTree* ChainSettingData::GetTree(int groupId) const
{
    auto found = std::ranges::find(chainTree, groupId, &ChainTree::containerGroupId);
    return found == chainTree.end() ? nullptr : &*found;
}

std::vector<const ChainSettingData::ChainTree*> ChainSettingData::GetCurrentTrees() const
{
    // Stays empty while no rule is in force; a group without a tree is left out.
    std::vector<const ChainTree*> trees;
    if (const ItemChains* chains = ItemChains::InForce())
        for (const int group : chains->GetCurrentChains())
            if (const ChainTree* tree = GetTree(group))
                trees.push_back(tree);
    return trees;
}
