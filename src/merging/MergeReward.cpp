#include "merging/MergeReward.h"

#include "merging/MergeDataManager.h"

MergeReward MergeReward::Item(int mergeId, int count)
{
    MergeReward reward;
    reward.mergeId = mergeId;
    reward.count = count;
    return reward;
}

std::string MergeReward::GetRewardIcon() const
{
    switch (type) {
    case RewardType::Star:
        return "c_build_1";
    case RewardType::Diamond:
        return "s_showdiamond";
    case RewardType::Heart:
        return "s_showenergy";
    case RewardType::Exp:
        return "s_showexp";
    case RewardType::MergeItem:
        return MergeDataManager::Instance()->GetItemIcon(mergeId);
    case RewardType::Coin:
        return "s_showcoin";
    case RewardType::RacePoint:
        return "c_racepoint";
    case RewardType::BP:
        break;
    }
    return {};
}

std::string MergeReward::GetCountStr() const
{
    return "x" + std::to_string(count);
}

bool MergeReward::IsEquals(const MergeReward& other) const
{
    return IsSame(other) && count == other.count && fixedOrder == other.fixedOrder
        && products.size() == other.products.size();
}

bool MergeReward::IsSame(const MergeReward& other) const
{
    return type == other.type && (type != RewardType::MergeItem || mergeId == other.mergeId);
}
