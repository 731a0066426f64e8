#include "events/hat_lottery/HatLotterySettingData.h"

#include "engine/core/JsonRecords.h"
#include "framework/AppExtensions.h"

#include <algorithm>

namespace {
constexpr std::size_t DrawnRewards = 2;
constexpr float UsualChance = 0.75f;
}

void HatLotterySettingData::Load()
{
    Instance = RuntimeLoad<HatLotterySettingData>();
}

std::vector<MergeReward> HatLotterySettingData::GetRewards(int round) const
{
    const auto group = static_cast<std::size_t>((round - 1) / GroupRounds);
    const RandomPoolItem& pool = randomItems.at(std::min(group, randomItems.size() - 1));
    if (IsLuckyRound(round))
        return pool.forceRoundItems;
    std::vector<MergeReward> rewards = AppExtensions::Shuffle(pool.rewardPool);
    rewards.resize(std::min(rewards.size(), DrawnRewards));
    rewards.insert(rewards.begin(), pool.forceItem);
    return rewards;
}

int HatLotterySettingData::GetPlayPrice(int playTime) const
{
    return Price.at(std::min(static_cast<std::size_t>(playTime), Price.size() - 1));
}

float HatLotterySettingData::GetWinPercent(int round) const
{
    const auto group = static_cast<std::size_t>(round / GroupRounds);
    return group < WinPercent.size() ? WinPercent[group] : UsualChance;
}
