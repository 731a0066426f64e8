#include "board/MergeRewards.h"

#include "economy/GameRewardManager.h"

#include <fmt/format.h>

std::string MergeRewards::GetIconStr() const
{
    if (iconId >= 1)
        return fmt::format("c_gift_{}_close", iconId);
    return mergeRewards.empty() ? "" : mergeRewards.front().GetRewardIcon();
}

std::string MergeRewards::GetCountStr() const
{
    return iconId >= 1 || mergeRewards.empty() ? "" : mergeRewards.front().GetCountStr();
}

void MergeRewards::Accept(const std::string& source) const
{
    for (const MergeReward& reward : mergeRewards)
        reward.Accept(source);
    GameRewardManager::Instance()->BoxId(iconId);
}
