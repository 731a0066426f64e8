#include "economy/NewInfiniteTaskManager.h"

#include "board/MergeTaskManager.h"
#include "economy/ChainSettingData.h"
#include "economy/ItemChains.h"
#include "economy/ItemValueManager.h"
#include "economy/SpContainerTaskManager.h"
#include "engine/core/Contains.h"
#include "framework/SavedRecord.h"
#include "merging/ItemGroups.h"
#include "shell/Edition.h"
#include "shell/LocalUser.h"

#include <algorithm>

NewInfiniteTaskManager::NewInfiniteTaskManager()
    : SingleInstance(RefuseSecond { "重复的单例：InfiniteTaskManager" })
{
    if (SpContainerTaskManager::IsActive())
        eventTasks = std::make_unique<SpContainerTaskManager>();
    LoadData();
}

NewInfiniteTaskManager::~NewInfiniteTaskManager() = default;

bool NewInfiniteTaskManager::IsActive()
{
    return LocalUser::Current().FinishMainChapter();
}

// --- The save ---

void NewInfiniteTaskManager::LoadData()
{
    ReadSaved(KEY_DATA, taskData);
    std::erase_if(taskData.taskItems,
        [](const InfiniteTaskItem& pending) { return !MergeTaskManager::CanBeServed(pending.item); });
    CheckData();
    FixedNewChainTask();
    if (eventTasks)
        eventTasks->CheckData();
    FillTask(true);
    SaveData();
}

void NewInfiniteTaskManager::SaveData() const
{
    DB::SetString(KEY_DATA, RecordText(taskData));
}

// Once, after the rules for chains had changed.
void NewInfiniteTaskManager::CheckData()
{
    constexpr std::string_view Key = "CheckChangeChain";
    if (DB::HasKey(Key))
        return;
    DB::SetInt(Key, 1);
    taskData.ResetTargetGroup();
}

// Once, one edition drops its orders when they ask for a chain that it should not have.
void NewInfiniteTaskManager::FixedNewChainTask()
{
    constexpr const char* Done = "FixedNewChainTask130";
    if (!Edition::HadSurplusChain() || DB::HasKey(Done))
        return;
    DB::SetInt(Done, 1);
    const auto* tree = ChainSettingData::Instance->GetTree(66);
    const auto isOfChain = [tree](const MergeTask::CollectItem& wanted) {
        return Contains(tree->coverGroupId, ItemGroup::Of(wanted.mergeId));
    };
    if (tree && std::ranges::any_of(taskData.taskItems, [&](const InfiniteTaskItem& pending) {
            return std::ranges::any_of(pending.item.collects, isOfChain);
        })) {
        taskData.taskItems.clear();
        taskData.ResetTargetGroup();
        SaveData();
    }
}

// --- Orders come and go ---

void NewInfiniteTaskManager::FinishTask(int orderId)
{
    const auto done = std::ranges::find(
        taskData.taskItems, orderId, [](const InfiniteTaskItem& pending) { return pending.item.id; });
    if (done != taskData.taskItems.end())
        taskData.taskItems.erase(done);
    if (auto* event = SpContainerTaskManager::Instance(); event && SpContainerTaskManager::IsActive())
        event->OnInfiniteTaskFinished();
    FillTask(false);
    SaveData();
}

void NewInfiniteTaskManager::AddTask(MergeTask::TaskItem order, bool toFront)
{
    order.id = FirstTaskId + taskData.GetCurrentId();
    order.type = MergeTask::TaskType::Infinite;
    auto& pending = taskData.taskItems;
    pending.insert(toFront ? pending.begin() : pending.end(), { std::move(order) });
}

void NewInfiniteTaskManager::OnFillComplete()
{
    const std::vector<InfiniteTaskItem> pending = taskData.taskItems;
    for (const InfiniteTaskItem& task : pending)
        MergeTaskManager::Instance()->AddGeneratedTask(task.item);
    if (auto* event = SpContainerTaskManager::Instance(); event && event->IsPlaying())
        event->OnFillComplete();
}

void NewInfiniteTaskManager::TryCreateCoverTask(const MergeTask::TaskItem& finishedOrder)
{
    for (const MergeTask::CollectItem& wanted : finishedOrder.collects)
        TryCreateCoverTask(wanted.mergeId);
}

void NewInfiniteTaskManager::TryCreateCoverTask(int mergeId)
{
    // There may have been nothing to ask for when the last order was done: each new item is another chance.
    if (NeedFillTask() && taskData.CanRefill()) {
        FillTask(false);
        SaveData();
    }
    const auto* values = ItemValueManager::Instance();
    if (!values || !values->NeedCreateCoverTask(mergeId))
        return;
    const int count = values->GetCoverTaskCollectCount(mergeId);
    if (count < 1)
        return;
    MergeTask::TaskItem order;
    order.collects.assign(count, { mergeId, 1 });
    order.rewards = { { .type = MergeReward::RewardType::Star, .count = GetTaskStarValue(order.collects) } };
    AddTask(order);
    SaveData();
    MergeTaskManager::Instance()->AddGeneratedTask(taskData.taskItems.back().item);
}

void NewInfiniteTaskManager::OnStartNewChain()
{
    taskData.ResetTargetGroup();
    const auto* tree = ChainSettingData::Instance->GetTree(ItemChains::InForce()->GetLastestGroup());
    if (!tree)
        return;
    for (const MergeTask::TaskItem& order : tree->taskItem)
        AddTask(order, true);
    OnFillComplete();
    SaveData();
}
