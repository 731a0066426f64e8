#include "events/battle_pass/BattlePassData.h"

#include "events/battle_pass/BattlePassSettingData.h"
#include "sdk/ZazazEderidezIduvarive.h"

#include <algorithm>

void BattlePassData::Mend()
{
    getRewards.resize(Levels);
    level = std::clamp(level, 1, Levels);
    exp = std::max(exp, 0);
}

// --- Levels ---

int BattlePassData::GetNextLevelExp(int lv)
{
    const std::vector<int>& needs = BattlePassSettingData::Instance->expConfigs;
    if (needs.empty())
        return 1;
    return std::max(
        needs[static_cast<std::size_t>(std::clamp(lv, 0, static_cast<int>(needs.size()) - 1))], 1);
}

bool BattlePassData::CanLevelUp() const
{
    return !IsFinished() && exp >= GetNextLevelExp(level);
}

void BattlePassData::LevelUp()
{
    exp -= GetNextLevelExp(level);
    ++level;
    ZazazEderidezIduvarive::Track_bp_progress("Normal", level);
}

// --- Rewards ---

bool BattlePassData::IsCollectedReward(int lv, bool freeReward) const
{
    const RewardFlow flow = getRewards[static_cast<std::size_t>(lv)];
    return flow == RewardFlow::GetAll || flow == (freeReward ? RewardFlow::GetFree : RewardFlow::GetPaid);
}

bool BattlePassData::IsCanCollectReward(int lv, bool freeReward, bool exceptPaid) const
{
    return (freeReward || paid || exceptPaid) && lv >= 0 && lv < level && !IsCollectedReward(lv, freeReward);
}

void BattlePassData::SetCollectData(int lv, bool freeReward)
{
    if (IsCollectedReward(lv, freeReward))
        return;
    RewardFlow& flow = getRewards[static_cast<std::size_t>(lv)];
    if (flow != RewardFlow::GetNone)
        flow = RewardFlow::GetAll;
    else
        flow = freeReward ? RewardFlow::GetFree : RewardFlow::GetPaid;
}

void BattlePassData::GetVip()
{
    paid = true;
    SetCollectData(0, false);
}

int BattlePassData::WaittingCollectRewardCount() const
{
    int count = 0;
    for (int lv = 0; lv < level; ++lv)
        count += IsCanCollectReward(lv, true) + IsCanCollectReward(lv, false);
    return count;
}

std::vector<MergeReward> BattlePassData::Left(bool freeReward) const
{
    std::vector<MergeReward> left;
    for (int lv = 0; lv < level; ++lv)
        if (const auto* box = BattlePassSettingData::Instance->InvokeReward(lv, freeReward);
            box && IsCanCollectReward(lv, freeReward))
            left.insert(left.end(), box->mergeRewards.begin(), box->mergeRewards.end());
    return left;
}
