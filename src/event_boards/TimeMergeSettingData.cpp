#include "event_boards/TimeMergeSettingData.h"

#include "engine/core/JsonRecords.h"
#include "shell/LocalUser.h"

#include <algorithm>

// The last entry holds for all that come after it.
static int EntryOrLast(const std::vector<int>& list, int index, int ifEmpty = 0)
{
    return list.empty() ? ifEmpty : list[std::min<std::size_t>(index, list.size() - 1)];
}

void TimeMergeSettingData::Load()
{
    Instance = RuntimeLoad<TimeMergeSettingData>();
}

bool TimeMergeSettingData::IsActive() const
{
    return LocalUser::Current().mergeLevel >= openLevel;
}

const MergeRewards& TimeMergeSettingData::GetFinalRewards() const
{
    static const MergeRewards none;
    return starRewards.empty() ? none : starRewards.back();
}

int TimeMergeSettingData::GetItemScore(int level) const
{
    return EntryOrLast(itemScore, level);
}

int TimeMergeSettingData::GetProductCount(int tap) const
{
    return EntryOrLast(productTimeCount, tap, 1);
}

int TimeMergeSettingData::GetNormalAddTimePrice(int time) const
{
    return EntryOrLast(normalCost, time, 10);
}

int TimeMergeSettingData::GetChallengeAddTimePrice(int time) const
{
    return time < static_cast<int>(challengeCost.size()) ? challengeCost[time] : -1;
}

bool TimeMergeSettingData::IsMoneyRound(int time) const
{
    return time >= static_cast<int>(challengePlayCoinCost.size());
}

int TimeMergeSettingData::GetChallengePlayCost(int time) const
{
    return IsMoneyRound(time)
        ? EntryOrLast(challengePlayMoneyCost, time - static_cast<int>(challengePlayCoinCost.size()))
        : challengePlayCoinCost[time];
}
