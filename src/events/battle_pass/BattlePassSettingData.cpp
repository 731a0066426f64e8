#include "events/battle_pass/BattlePassSettingData.h"

#include "engine/core/JsonRecords.h"

void BattlePassSettingData::Load()
{
    Instance = RuntimeLoad<BattlePassSettingData>();
}

const MergeRewards* BattlePassSettingData::InvokeReward(int lv, bool freeReward) const
{
    const auto& rewards = freeReward ? freeRewards : paidRewards;
    return lv >= 0 && lv < static_cast<int>(rewards.size()) ? &rewards[static_cast<std::size_t>(lv)]
                                                            : nullptr;
}
