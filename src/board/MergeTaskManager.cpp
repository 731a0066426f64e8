#include "board/MergeTaskManager.h"

#include "board/MergeLogic.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "economy/EliteTaskManager.h"
#include "economy/MainTaskManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/SpContainerTaskManager.h"
#include "economy/SubTaskManager.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Contains.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "framework/tools/SerializableList.h"
#include "merging/GameDataText.h"
#include "merging/MergeDataManager.h"
#include "sdk/TAAnalytics.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"

#include <algorithm>

using TaskType = MergeTask::TaskType;

namespace {
MadeAhead<MergeTask> readAhead;

std::string TableText()
{
    return GameDataText("MergeTask", "没有找到任务配置数据，请在编辑器配置任务数据！");
}

const MergeTask::TaskChapter* FindChapter(const std::vector<MergeTask::TaskChapter>& chapters, int id)
{
    const auto found = std::ranges::find(chapters, id, &MergeTask::TaskChapter::chapterId);
    return found == chapters.end() ? nullptr : &*found;
}

template <class Feed> void MakeIfActive(std::unique_ptr<Feed>& feed)
{
    if (!feed && Feed::IsActive())
        feed = std::make_unique<Feed>();
}
}

MergeTaskManager::MergeTaskManager()
    : SingleInstance(RefuseSecond { "重复的单例：MergeTaskManager" })
{
    LoadTaskConfig();
    InitCurrentTasks();
}

MergeTaskManager::MergeTaskManager(MergeTask table)
    : SingleInstance(RefuseSecond { "重复的单例：MergeTaskManager" })
    , mergeTask(std::move(table))
{
    InitCurrentTasks();
}

MergeTaskManager::~MergeTaskManager() = default;

void MergeTaskManager::ReadAhead()
{
    readAhead.Begin([text = TableText()] { return RecordFrom<MergeTask>(text); });
}

void MergeTaskManager::LoadTaskConfig()
{
    auto table = readAhead.Take();
    mergeTask = table ? std::move(*table) : RecordFrom<MergeTask>(TableText());
}

void MergeTaskManager::InitCurrentTasks()
{
    currentTasks.clear();
    LoadBeforeDisuseTasks();
    // The old feeds go first: there is never more than one of a kind, and none works for another's save.
    mainTasks = nullptr;
    subTasks = nullptr;
    infiniteTasks = nullptr;
    eliteTasks = nullptr;
    // In this order: main chapters that turn out to be over let the endless orders begin.
    MakeIfActive(mainTasks);
    MakeIfActive(subTasks);
    MakeIfActive(infiniteTasks);
    MakeIfActive(eliteTasks);
}

void MergeTaskManager::Reload()
{
    InitCurrentTasks();
}

// A truck that found nothing to load looks again.
void MergeTaskManager::TryStartSubTasks()
{
    if (!SubTaskManager::IsActive())
        return;
    if (!SubTaskManager::Instance())
        subTasks = std::make_unique<SubTaskManager>();
    SubTaskManager::Instance()->InitRunningData(false);
}

void MergeTaskManager::StartEndlessTasks()
{
    MakeIfActive(infiniteTasks);
    MakeIfActive(eliteTasks);
}

const MergeTask::TaskItem* MergeTaskManager::GetTaskItem(int id) const
{
    const auto found = std::ranges::find(mergeTask.taskItems, id, &MergeTask::TaskItem::id);
    return found == mergeTask.taskItems.end() ? nullptr : &*found;
}

const MergeTask::TaskChapter* MergeTaskManager::GetInfiniteTaskGroup(int level) const
{
    return FindChapter(mergeTask.infiniteTaskGroupsNew, level);
}
const MergeTask::TaskChapter* MergeTaskManager::GetSpContainerTaskGroup(int id) const
{
    return FindChapter(mergeTask.spContainerTaskGroups, id);
}

bool MergeTaskManager::CanBeServed(const MergeTask::TaskItem& order)
{
    return std::ranges::all_of(order.collects, [](const MergeTask::CollectItem& wanted) {
        return MergeDataManager::Instance()->IsAvailableItem(wanted.mergeId);
    });
}

int MergeTaskManager::GetCurrentChapterId() const
{
    const auto* feed = MainTaskManager::Instance();
    return feed && !LocalUser::Current().FinishMainChapter() ? feed->GetCurrentChapterId() : 99;
}
int MergeTaskManager::GetCurrentGroupId() const
{
    const auto* feed = MainTaskManager::Instance();
    return feed && !LocalUser::Current().FinishMainChapter() ? feed->GetCurrentGroupId() : 999;
}

// By value: a feed may change its own list while its orders are added.
void MergeTaskManager::AddCurrentTasks(std::vector<int> ids, TaskType type)
{
    for (const int id : ids)
        AddCurrentTasks(id, type);
}

void MergeTaskManager::AddCurrentTasks(int id, TaskType type)
{
    if (FindCurrent(id) != currentTasks.end())
        return;
    const MergeTask::TaskItem* listed = GetTaskItem(id);
    if (!listed) {
        GameDebug::LogError(TAG, "There is no order {}", id);
        return;
    }
    const auto order = std::make_shared<MergeTask::TaskItem>(*listed);
    order->type = type;
    const auto* chains = ChainManager::Instance();
    const bool isKept = Contains(beforeDisuseTasks, id);
    if (chains && chains->IsDisuseTask(*order) && !isKept) {
        FinishDisuseTask(order);
        return;
    }
    Show(order);
}

void MergeTaskManager::AddGeneratedTask(const MergeTask::TaskItem& order)
{
    if (FindCurrent(order.id) == currentTasks.end())
        Show(std::make_shared<MergeTask::TaskItem>(order));
}

void MergeTaskManager::Show(const TaskItemPtr& order)
{
    currentTasks.push_back(order);
    if (auto* board = MergeLogic::Instance())
        board->mergeScreen->OnTaskAdd(order);
}

std::vector<TaskItemPtr>::iterator MergeTaskManager::FindCurrent(int id)
{
    return std::ranges::find_if(currentTasks, [id](const TaskItemPtr& order) { return order->id == id; });
}

void MergeTaskManager::RemoveCurrentTasks(int id)
{
    if (const auto found = FindCurrent(id); found != currentTasks.end())
        currentTasks.erase(found);
}

void MergeTaskManager::FinishTask(TaskItemPtr order)
{
    RemoveCurrentTasks(order->id);
    ReturnToFeed(*order);
    if (auto* challenges = WeekChallengeManager::Instance(); challenges && challenges->IsActive())
        challenges->OnFinishTask();
    if (auto* feed = NewInfiniteTaskManager::Instance())
        feed->TryCreateCoverTask(*order);
    if (order->type != TaskType::Sub)
        DB::SetInt(UserKeys::TotalFinishTask, DB::GetInt(UserKeys::TotalFinishTask) + 1);
    RemoveBeforeDisuseTask(order->id);
    LogStars(*order);
}

void MergeTaskManager::FinishDisuseTask(TaskItemPtr order)
{
    if (FindCurrent(order->id) != currentTasks.end()) {
        RemoveCurrentTasks(order->id);
        if (auto* board = MergeLogic::Instance())
            board->mergeScreen->OnTaskRemoveRefreshTask(order->id);
    }
    ReturnToFeed(*order);
    RemoveBeforeDisuseTask(order->id);
}

// The order's feed supplies the next one; others may have waited for this to happen. A feed hears of it
// even while it is still being made.
void MergeTaskManager::ReturnToFeed(const MergeTask::TaskItem& order)
{
    switch (order.type) {
    case TaskType::Sub:
        if (auto* feed = SubTaskManager::Instance())
            feed->FinishTask();
        break;
    case TaskType::Infinite:
        if (auto* feed = NewInfiniteTaskManager::Instance())
            feed->FinishTask(order.id);
        break;
    case TaskType::Elite:
        if (auto* feed = EliteTaskManager::Instance())
            feed->FinishTask(order.id);
        break;
    case TaskType::SpContainer:
        if (auto* feed = SpContainerTaskManager::Instance())
            feed->FinishTask(order.id);
        break;
    case TaskType::None:
    case TaskType::Main:
        if (auto* feed = MainTaskManager::Instance())
            feed->FinishTask(order.id);
        break;
    }
    TryStartSubTasks();
    if (auto* feed = EliteTaskManager::Instance(); feed && EliteTaskManager::IsActive())
        feed->FillTask();
}

void MergeTaskManager::LogStars(const MergeTask::TaskItem& order) const
{
    const auto star = std::ranges::find(order.rewards, MergeReward::RewardType::Star, &MergeReward::type);
    if (star == order.rewards.end() || star->count < 1)
        return;
    const LocalUser& user = LocalUser::Current();
    TAAnalytics::TraceDictionary("T0_ORDER",
        { { "U", "" }, { "ORDER_ID", std::to_string(order.id) }, { "S_ADD", std::to_string(star->count) },
            { "SN", std::to_string(user.star) }, { "L", std::to_string(user.mergeLevel) } });
}

void MergeTaskManager::TryCreateCoverTask(int mergeId)
{
    if (auto* feed = NewInfiniteTaskManager::Instance())
        feed->TryCreateCoverTask(mergeId);
}

bool MergeTaskManager::HasDisuseTask(int groupId) const
{
    const auto* tree = ChainSettingData::Instance->GetTree(groupId);
    if (!tree)
        return false;
    const auto isOfChain = [tree](const MergeTask::CollectItem& wanted) {
        const int group = ItemGroup::Of(wanted.mergeId);
        return group == tree->containerGroupId || Contains(tree->coverGroupId, group);
    };
    return std::ranges::any_of(currentTasks,
        [&isOfChain](const TaskItemPtr& order) { return std::ranges::any_of(order->collects, isOfChain); });
}

void MergeTaskManager::TrySaveBeforeDisuseTask()
{
    if (const auto* chains = ChainManager::Instance())
        for (const TaskItemPtr& order : currentTasks)
            if (chains->IsDisuseTask(*order))
                beforeDisuseTasks.push_back(order->id);
    SaveUserData();
}

void MergeTaskManager::TryFinishCurrentDisuseTask()
{
    const auto* chains = ChainManager::Instance();
    if (!chains)
        return;
    if (eliteTasks)
        eliteTasks->CheckData();
    const std::vector<TaskItemPtr> orders = currentTasks;
    for (const TaskItemPtr& order : orders)
        if (chains->IsRealDisuseTask(*order))
            FinishDisuseTask(order);
}

void MergeTaskManager::RemoveBeforeDisuseTask(int id)
{
    if (const auto found = std::ranges::find(beforeDisuseTasks, id); found != beforeDisuseTasks.end())
        beforeDisuseTasks.erase(found);
    SaveUserData();
}

void MergeTaskManager::SaveUserData() const
{
    DB::SetString(KEY_BEFORE_DISUSE_TASKS, RecordText(SerializableList<int> { beforeDisuseTasks }));
}

void MergeTaskManager::LoadBeforeDisuseTasks()
{
    SerializableList<int> saved;
    ReadSaved(KEY_BEFORE_DISUSE_TASKS, saved);
    beforeDisuseTasks = std::move(saved.data);
}
