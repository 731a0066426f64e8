#include "event_boards/TimeMergeData.h"

#include "event_boards/TimeMergeSettingData.h"
#include "events/TimeMergeManager.h"
#include "merging/GameRandom.h"
#include "merging/ItemGroups.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <numeric>

static const TimeMergeSettingData& Settings()
{
    return *TimeMergeSettingData::Instance;
}

TimeMergeData::TimeMergeData(bool challenge)
    : isChallenge(challenge)
{
}

int TimeMergeData::ContainerProduce()
{
    if (containerProduce.empty())
        RefreshContainer();
    const int level = containerProduce.back();
    containerProduce.pop_back();
    return ItemGroup::TimeMerge * 100 + level;
}

// Each level in its share, the rest by chance.
void TimeMergeData::RefreshContainer()
{
    const std::vector<int>& weights = Settings().productItems;
    const auto count = static_cast<std::size_t>(std::max(Settings().productItemCount, 1));
    const int sum = std::accumulate(weights.begin(), weights.end(), 0);
    const int levels = static_cast<int>(weights.size());
    for (int level = 0; level < levels && sum > 0; ++level)
        containerProduce.insert(containerProduce.end(), count * weights[level] / sum, level);
    while (containerProduce.size() < count)
        containerProduce.push_back(GameRandom::Range(0, levels));
    GameRandom::Shuffle(containerProduce);
}

// --- The task ---

bool TimeMergeData::HasTask() const
{
    return taskIndex < Settings().taskItems.size();
}

bool TimeMergeData::HasCollectItem(int slot) const
{
    return HasTask()
        && slot < std::min(TaskSlots, static_cast<int>(Settings().taskItems[taskIndex].level.size()));
}

bool TimeMergeData::IsFinishedCollect(int slot) const
{
    return !HasCollectItem(slot) || finishedSlots[slot];
}

int TimeMergeData::GetCollectItemId(int slot) const
{
    return HasCollectItem(slot) ? Settings().groupId * 100 + Settings().taskItems[taskIndex].level[slot] : 0;
}

int TimeMergeData::GetIndex(int mergeId) const
{
    for (int slot = 0; slot < TaskSlots; ++slot)
        if (!IsFinishedCollect(slot) && GetCollectItemId(slot) == mergeId)
            return slot;
    return -1;
}

void TimeMergeData::OnCollectItem(int mergeId)
{
    finishedSlots[GetIndex(mergeId)] = true;
    score += Settings().GetItemScore(ItemGroup::LevelOf(mergeId));
}

void TimeMergeData::TryEnterNextTask()
{
    for (int slot = 0; slot < TaskSlots; ++slot)
        if (!IsFinishedCollect(slot))
            return;
    finishedSlots.fill(false);
    if (HasTask())
        ++taskIndex;
    if (!HasTask() && isChallenge)
        taskIndex = 0;
}

// --- Points ---

int TimeMergeData::GetLevel() const
{
    return static_cast<int>(
        std::ranges::count_if(Settings().starScore, [this](int needed) { return score >= needed; }));
}

void TimeMergeData::CheckFinish()
{
    finished = !isChallenge && !Settings().starScore.empty() && score >= Settings().starScore.back();
}

const MergeRewards* TimeMergeData::EarnedReward() const
{
    const auto& rewards = Settings().starRewards;
    const std::size_t best = std::min<std::size_t>(GetLevel(), rewards.size());
    return isChallenge || best == 0 ? nullptr : &rewards[best - 1];
}

void TimeMergeData::GetReward() const
{
    const MergeRewards* reward = EarnedReward();
    if (!reward)
        return;
    reward->Accept(TimeMergeManager::TAG);
    QuillvanePlugin::GA.LogEvent("GetTimeMergeReward" + std::to_string(GetLevel()));
}
