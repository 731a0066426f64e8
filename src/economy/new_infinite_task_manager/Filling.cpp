// Thinking of new orders.

#include "board/MergeLogic.h"
#include "economy/ChainSettingData.h"
#include "economy/ItemChains.h"
#include "economy/ItemValueManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/NewInfiniteTaskSettingData.h"
#include "economy/SpContainerTaskManager.h"
#include "economy/TaskValue.h"
#include "engine/core/Contains.h"
#include "framework/AppExtensions.h"
#include "framework/GameDebug.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <fmt/format.h>

using ChainTree = ChainSettingData::ChainTree;
using TaskValue::DivideUp;

namespace {
constexpr int LastId = 9999;
constexpr float ValuePerStar = 60;

// Harder groups are asked for in smaller amounts.
float DifficultyOf(int group)
{
    const auto* values = ItemValueManager::Instance();
    if (values && ItemValueManager::UseNewConfig())
        return values->GetDifficultyRatio(MergeDataManager::GetMergeId(group, 0));
    const bool isExempt = group == 12 || group == 28;
    return isExempt ? 1 : ItemChains::InForce()->GetDifficultScore(group);
}

// The player has merged a producer of the chain that is good for something.
bool IsUnlocked(int containerGroup)
{
    const int topLevel = MergeDataManager::Instance()->GetGroupMaxLevel(containerGroup);
    for (int level = 0; level < topLevel; ++level)
        if (MergeLogic::Instance()->GetUserMergedInfo(containerGroup, level) >= BookState::Merged)
            return true;
    return false;
}

bool IsAskedFor(int group)
{
    return std::ranges::any_of(ChainSettingData::Instance->GetCurrentTrees(), [group](const ChainTree* tree) {
        return Contains(tree->infiniteGroup1, group) || Contains(tree->infiniteGroup2, group);
    });
}

void Append(std::vector<int>& list, const std::vector<int>& more)
{
    list.insert(list.end(), more.begin(), more.end());
}

void ReportStart()
{
    const int index = NewInfiniteTaskSettingData::Instance->GetCurrentConfigItemIndex();
    const std::string event = fmt::format("StartInfiniteTask:{}", index);
    GameDebug::Log("InfiniteTaskManager", event);
    QuillvanePlugin::GA.LogEvent(event);
    QuillvanePlugin::Firebase.LogEvent(fmt::format("StartInfiniteTask_{}", index));
}
}

// --- Running numbers and target groups ---

int NewInfiniteTaskManager::NewInfiniteTaskData::GetCurrentId()
{
    currentId = currentId >= LastId ? 1 : currentId + 1;
    return currentId;
}

int NewInfiniteTaskManager::NewInfiniteTaskData::GetCurrentFinishCount() const
{
    GameDebug::Log("ExtraUpgradeDifficulty", "当前Finish Count{}", currentId);
    return currentId;
}

std::vector<int> NewInfiniteTaskManager::NewInfiniteTaskData::GetRandomTargetGroup(int count)
{
    GameDebug::Log(TAG, "随机列表剩余:{}个", currentRandomTargetGroup.size());
    return TaskValue::DrawGroups(count, currentRandomTargetGroup, [this] { RefillTargetGroup(); });
}

void NewInfiniteTaskManager::NewInfiniteTaskData::RefillTargetGroup()
{
    GameDebug::Log(TAG, "重新装填随机列表");
    std::vector<int> first, second;
    for (const int container : ItemChains::InForce()->GetCurrentChains()) {
        if (!IsUnlocked(container)) {
            GameDebug::LogError(TAG, "容器尚未解锁: ID:{}", container);
            continue;
        }
        if (const ChainTree* tree = ChainSettingData::Instance->GetTree(container)) {
            Append(first, tree->infiniteGroup1);
            Append(second, tree->infiniteGroup2);
        }
    }
    Append(currentRandomTargetGroup, AppExtensions::Shuffle(first));
    Append(currentRandomTargetGroup, AppExtensions::Shuffle(second));
}

bool NewInfiniteTaskManager::NewInfiniteTaskData::CanRefill()
{
    return std::ranges::any_of(ItemChains::InForce()->GetCurrentChains(), IsUnlocked);
}

// --- A batch of orders ---

bool NewInfiniteTaskManager::NeedFillTask() const
{
    const auto* event = SpContainerTaskManager::Instance();
    return taskData.taskItems.empty() && !(event && event->IsPlaying() && event->HasTask());
}

void NewInfiniteTaskManager::FillTask(bool isInit)
{
    if (!NeedFillTask()) {
        if (isInit)
            OnFillComplete();
        return;
    }
    const std::vector<int> steps = NewInfiniteTaskSettingData::Instance->GetCurrentConfigItem().levelConfig;
    std::vector<int> targetGroups = taskData.GetRandomTargetGroup(static_cast<int>(steps.size()));
    for (const int step : steps) {
        if (step < 1)
            GameDebug::LogError(TAG, "难度等级配置至少要大于等于0");
        else
            MakeTask(step, targetGroups);
    }
    if (auto* event = SpContainerTaskManager::Instance(); event && event->IsPlaying()) {
        event->TryStart();
        event->FillTask(false);
    }
    if (const MergeTask::TaskItem* order = ItemChains::InForce()->GetLaterTaskItem())
        AddTask(*order);
    SaveData(); // an order of the event may have been the last one, too
    OnFillComplete();
}

// One order, for the group that the player has come furthest with.
void NewInfiniteTaskManager::MakeTask(int step, std::vector<int>& targetGroups)
{
    ReportStart();
    auto band = NewInfiniteTaskSettingData::Instance->GetValueBand(step, taskData.GetCurrentFinishCount());
    if (targetGroups.empty()) {
        GameDebug::LogError(TAG, "没有可用的任务物件");
        return;
    }
    auto chosen = targetGroups.begin();
    int heldValue = -1;
    for (auto group = targetGroups.begin(); group != targetGroups.end(); ++group)
        if (const int held = TaskValue::GetHeldValue(*group, band.high); held >= heldValue) {
            chosen = group;
            heldValue = held;
        }
    const int group = *chosen;
    targetGroups.erase(chosen);

    band.high = DivideUp(band.high, DifficultyOf(group));
    MergeTask::TaskItem order;
    order.collects = TaskValue::GetWantedItems(
        group, heldValue, band, { IsAskedFor, [this] { return taskData.GetRandomTargetGroup(1); } });
    if (order.collects.empty())
        return;
    order.rewards = { { .type = MergeReward::RewardType::Star, .count = GetTaskStarValue(order.collects) },
        { .type = MergeReward::RewardType::RacePoint, .count = step } };
    AddTask(order);
}

int NewInfiniteTaskManager::GetTaskStarValue(const std::vector<MergeTask::CollectItem>& collects)
{
    const auto* values = ItemValueManager::Instance();
    if (values && ItemValueManager::UseNewConfig())
        return values->GetTaskStarValue(collects);
    int sum = 0;
    for (const MergeTask::CollectItem& wanted : collects)
        sum += MergeDataManager::Instance()->GetItemTaskValue(wanted.mergeId) * wanted.count;
    return DivideUp(sum, ValuePerStar);
}
