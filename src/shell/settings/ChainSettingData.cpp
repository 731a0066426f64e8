/*
 * Looks up an item chain by the group of its container; the first match wins, and the result
 * points into chainTree, so changing that list can invalidate it.
 */
#include "shell/settings/ChainSettingData.h"

#include <algorithm>

const ChainSettingData::ChainTree* ChainSettingData::GetTree(int groupId) const
{
    auto found = std::ranges::find(chainTree, groupId, &ChainTree::containerGroupId);
    return found == chainTree.end() ? nullptr : &*found;
}
