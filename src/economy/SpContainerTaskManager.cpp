#include "economy/SpContainerTaskManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ItemChains.h"
#include "economy/ItemValueManager.h"
#include "economy/MainTaskManager.h"
#include "economy/NewInfiniteTaskManager.h"
#include "economy/TaskValue.h"
#include "engine/core/Contains.h"
#include "events/pinata/UIPinataParty.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/SavedRecord.h"
#include "framework/tools/EnumName.h"
#include "merging/GameRandom.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "ui/UIWindowManager.h"

#include <algorithm>
#include <fmt/format.h>
#include <functional>

using TaskValue::DivideUp;
using Config = SpContainerSettingData::SpContainerConfig;

namespace {
constexpr int LastId = 9999;
constexpr float ValuePerStar = 60;

// Harder groups are asked for in smaller amounts, and so is everything while the event's producer is small.
int DivideByDifficulty(int value, int group, const Config& config)
{
    const auto* values = ItemValueManager::Instance();
    if (values && ItemValueManager::UseNewConfig())
        return DivideUp(value, values->GetDifficultyRatio(MergeDataManager::GetMergeId(group, 0)));
    value = DivideUp(value, ItemChains::InForce()->GetDifficultScore(group));
    if (config.difficultyTime.empty())
        return value;
    const int last = static_cast<int>(config.difficultyTime.size()) - 1;
    const int level = std::clamp(MergeLogic::Instance()->GetMaxInfoLevel(config.containerGroup), 0, last);
    return DivideUp(value, config.difficultyTime[level]);
}

// Whether the player has the event's producer, or what it comes from, wherever that is.
bool HasProducer(const Config& config)
{
    return MergeLogic::Instance()->userMergeData->HasAnyOf(
        { config.containerGroup, ItemGroup::Of(config.magicWandId) });
}

void ReportStart()
{
    const int index = NewInfiniteTaskSettingData::Instance->GetCurrentConfigItemIndex();
    const std::string event = fmt::format("StartSpContainerTask:{}", index);
    GameDebug::Log("InfiniteTaskManager", event);
    QuillvanePlugin::GA.LogEvent(event);
    QuillvanePlugin::Firebase.LogEvent(fmt::format("StartSpContainerTask_{}", index));
}
}

SpContainerTaskManager::SpContainerTaskManager()
    : SingleInstance(KeepFirst {})
{
    if (Instance() == this)
        LoadData();
}

bool SpContainerTaskManager::IsActive()
{
    return ModuleSwitch::Instance->SpContainerTask.IsActive() && LocalUser::Current().FinishMainChapter();
}

bool SpContainerTaskManager::IsPlaying() const
{
    return IsActive() && taskData.currentSpContainer != SpContainer::None && taskData.openTaskCount < 1;
}

const SpContainerTaskManager::Config* SpContainerTaskManager::CurrentConfig() const
{
    return SpContainerSettingData::Get(taskData.currentSpContainer);
}

// --- The save ---

void SpContainerTaskManager::LoadData()
{
    ReadSaved(KEY_DATA, taskData);
    CheckOpen();
}

// The content may have changed since, and older versions let the player sell what the event begins with.
void SpContainerTaskManager::CheckData()
{
    std::erase_if(taskData.taskItem, std::not_fn(&MergeTaskManager::CanBeServed));
    const Config* config = CurrentConfig();
    if (!config || !IsPlaying())
        return;
    if (HasAllPresents(*config))
        OnEndEvent();
    else if (!taskData.waittingStart && !HasProducer(*config))
        OnStartEvent();
    SaveData();
}

void SpContainerTaskManager::SaveData() const
{
    DB::SetString(KEY_DATA, RecordText(taskData));
}

void SpContainerTaskManager::SpContainerTaskData::StartNewEvent(SpContainer container)
{
    currentSpContainer = container;
    taskItem.clear();
    currentRandomTargetGroup.clear();
    gotReward.clear();
    openTaskCount = finishedTaskCount = curDifficultyIndex = 0;
    waittingStart = true;
}

int SpContainerTaskManager::SpContainerTaskData::GetCurrentId()
{
    currentId = currentId >= LastId ? 1 : currentId + 1;
    return currentId;
}

std::vector<int> SpContainerTaskManager::SpContainerTaskData::GetRandomTargetGroup(int count)
{
    const Config* config = SpContainerSettingData::Get(currentSpContainer);
    if (!config)
        return {};
    return TaskValue::DrawGroups(count, currentRandomTargetGroup, [this, config] {
        currentRandomTargetGroup = config->taskTargetGroup;
        GameRandom::Shuffle(currentRandomTargetGroup);
    });
}

// --- Its beginning ---

// Its content may come during the game: each endless order is another chance. While the story waits it stays
// away: once that goes on, nobody would want what its producer makes.
void SpContainerTaskManager::CheckOpen()
{
    const Config* config = SpContainerSettingData::Get(SpContainer::Pinata);
    if (!config || MainTaskManager::IsWaiting() || !GameBundleManager::HasLoaded(Bundle)
        || taskData.currentSpContainer != SpContainer::None
        || Contains(taskData.finishedContainers, SpContainer::Pinata))
        return;
    taskData.StartNewEvent(SpContainer::Pinata);
    taskData.openTaskCount = config->preOpenTaskCount;
    SaveData();
}

void SpContainerTaskManager::OnInfiniteTaskFinished()
{
    CheckOpen();
    if (taskData.openTaskCount <= 0)
        return;
    --taskData.openTaskCount;
    SaveData();
}

void SpContainerTaskManager::TryStart()
{
    if (!std::exchange(taskData.waittingStart, false))
        return;
    OnStartEvent();
    SaveData();
}

void SpContainerTaskManager::OnStartEvent()
{
    if (const Config* config = CurrentConfig())
        MergeLogic::Instance()->AddRewardItem(MergeReward::Item(config->magicWandId), true, "");
}

// --- Orders come and go ---

const MergeTask::TaskItem* SpContainerTaskManager::NextFixedTask() const
{
    const auto& orders = *MergeTaskManager::Instance();
    const auto* chapter = orders.GetSpContainerTaskGroup(static_cast<int>(taskData.currentSpContainer));
    if (!chapter || chapter->groups.empty())
        return nullptr;
    const std::vector<int>& ids = chapter->groups.front().tasks;
    const auto next = static_cast<std::size_t>(taskData.finishedTaskCount);
    return next < ids.size() ? orders.GetTaskItem(ids[next]) : nullptr;
}

void SpContainerTaskManager::FillTask(bool fillSelf)
{
    const Config* config = CurrentConfig();
    // The last present may hold items, and each new item asks for orders while it is still being given.
    if (HasTask() || !config || HasAllPresents(*config))
        return;
    MergeTask::TaskItem order;
    if (const MergeTask::TaskItem* fixed = NextFixedTask())
        order = *fixed;
    else if (fillSelf || !GenerateTask(order))
        return;
    order.type = MergeTask::TaskType::SpContainer;
    taskData.taskItem.push_back(std::move(order));
    OnFillComplete();
    SaveData();
}

void SpContainerTaskManager::OnFillComplete()
{
    const std::vector<MergeTask::TaskItem> pending = taskData.taskItem;
    for (const MergeTask::TaskItem& order : pending)
        MergeTaskManager::Instance()->AddGeneratedTask(order);
}

void SpContainerTaskManager::FinishTask(int orderId)
{
    std::erase_if(
        taskData.taskItem, [orderId](const MergeTask::TaskItem& order) { return order.id == orderId; });
    ++taskData.finishedTaskCount;
    TrySendReward();
    if (auto* endless = NewInfiniteTaskManager::Instance())
        endless->FillTask(false);
    FillTask(true);
    SaveData();
}

// --- Orders that are made up once the table has no more ---

bool SpContainerTaskManager::GenerateTask(MergeTask::TaskItem& order)
{
    const auto& endless = *NewInfiniteTaskSettingData::Instance;
    const std::vector<int>& levels = endless.GetCurrentConfigItem().levelConfig;
    const std::vector<int> groups = taskData.GetRandomTargetGroup(1);
    if (groups.empty() || levels.empty())
        return false;
    const int group = groups.front();
    if (taskData.curDifficultyIndex >= static_cast<int>(levels.size()))
        taskData.curDifficultyIndex = 0;
    const int level = levels[taskData.curDifficultyIndex++];
    ReportStart();

    const int last = static_cast<int>(levels.size()) - 1;
    auto band = endless.GetValueBand(levels[std::clamp(level - 1, 0, last)], taskData.currentId);
    const int held = TaskValue::GetHeldValue(group, band.high);
    band.high = DivideByDifficulty(band.high, group, *CurrentConfig());
    const auto isAskedFor = [this](int other) { return Contains(CurrentConfig()->taskTargetGroup, other); };
    order.collects = TaskValue::GetWantedItems(
        group, held, band, { isAskedFor, [this] { return taskData.GetRandomTargetGroup(1); } });
    if (order.collects.empty())
        return false;
    int value = 0;
    for (const MergeTask::CollectItem& wanted : order.collects)
        value += MergeDataManager::Instance()->GetItemTaskValue(wanted.mergeId);
    order.id = FirstTaskId + taskData.GetCurrentId();
    order.rewards = { { .type = MergeReward::RewardType::Star, .count = DivideUp(value, ValuePerStar) },
        { .type = MergeReward::RewardType::RacePoint, .count = level } };
    return true;
}

// --- Presents and the end ---

// One for each order, so that each is opened on its own.
void SpContainerTaskManager::TrySendReward()
{
    const Config* config = CurrentConfig();
    if (!config)
        return;
    for (int i = 0; i < static_cast<int>(config->targets.size()); ++i) {
        const auto& target = config->targets[i];
        if (Contains(taskData.gotReward, i) || target.finishCount > taskData.finishedTaskCount)
            continue;
        taskData.gotReward.push_back(i);
        target.rewards.Accept("SpContainerTask");
        QuillvanePlugin::GA.LogEvent(
            fmt::format("SpContainerGetReward:{}:{}", EnumName(taskData.currentSpContainer), i));
        PopWindow(i);
        break;
    }
    if (HasAllPresents(*config))
        OnEndEvent();
}

bool SpContainerTaskManager::HasAllPresents(const Config& config) const
{
    return taskData.gotReward.size() >= config.targets.size();
}

void SpContainerTaskManager::OnEndEvent()
{
    taskData.taskItem.clear();
    if (const Config* config = CurrentConfig())
        for (const int group : config->useGroupId)
            MergeLogic::Instance()->RemoveGroupItem(group);
    taskData.finishedContainers.push_back(taskData.currentSpContainer);
    taskData.currentSpContainer = SpContainer::None;
    CheckOpen();
}

// --- What is shown ---

float SpContainerTaskManager::GetCurrentProgress() const
{
    const Config* config = SpContainerSettingData::Get(SpContainer::Pinata);
    if (!config || config->targets.empty())
        return 0;
    return static_cast<float>(taskData.finishedTaskCount)
        / static_cast<float>(std::max(config->targets.back().finishCount, 1));
}

std::string SpContainerTaskManager::GetHudNameStr() const
{
    return LocalizationManager::GetLocalizationStr("UIPinataParty_Title");
}

void SpContainerTaskManager::PopWindow(int index)
{
    if (UIWindowManager::Instance())
        UIPinataParty::PopGetReward(index);
}
