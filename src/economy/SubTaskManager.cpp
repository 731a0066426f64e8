#include "economy/SubTaskManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainSettingData.h"
#include "economy/SubTaskSettingData.h"
#include "engine/core/Contains.h"
#include "engine/core/Random.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/PaidTime.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace {
constexpr auto Local = CountDownManager::CountDownType::Local;
constexpr int LastChapterWithout = 2;

bool IsPlainItem(int group, int level)
{
    const auto& items = *MergeDataManager::Instance();
    return !items.IsContainerItem(group) && !items.GetCollectConfig(group, level)
        && !items.GetGiftConfig(group, level) && !items.GetSpecialConfig(group, level);
}

void OnCoolDownEnd()
{
    if (auto* feed = SubTaskManager::Instance())
        feed->InitRunningData(true);
}
}

SubTaskManager::SubTaskManager()
    : SingleInstance(RefuseSecond { "重复的单例：SubTaskManager" })
{
}

bool SubTaskManager::IsActive()
{
    return MergeTaskManager::Instance()->GetCurrentChapterId() > LastChapterWithout
        && LocalUser::Current().mergeLevel >= SubTaskSettingData::Instance->openLevel;
}

// --- The save ---

void SubTaskManager::LoadData()
{
    if (!ReadSaved(KEY_DATA, subTaskData))
        return;
    subTaskData.taskItem->type = MergeTask::TaskType::Sub;
    if (!MergeTaskManager::CanBeServed(*subTaskData.taskItem)) {
        subTaskData = {};
        DB::DeleteKey(KEY_DATA);
    }
}

void SubTaskManager::SaveData() const
{
    DB::SetString(KEY_DATA, RecordText(subTaskData));
}

// --- Life ---

void SubTaskManager::InitRunningData(bool isCallBack)
{
    if (HasTask())
        return;
    LoadData();
    if (!HasTask()) {
        CountDownManager& countDowns = *CountDownManager::Instance();
        if (!isCallBack && countDowns.HasCountDown(KEY_REFRESH, Local)) {
            countDowns.OnComplete(KEY_REFRESH, Local, OnCoolDownEnd);
            return;
        }
        Generate();
    }
    AddCurrentTask();
}

void SubTaskManager::AddCurrentTask()
{
    if (HasTask())
        MergeTaskManager::Instance()->currentTasks.push_back(subTaskData.taskItem);
    MergeLogic::Instance()->mergeScreen->RefreshCar();
}

void SubTaskManager::OnPlayedShow()
{
    subTaskData.PlayedEnter = true;
    SaveData();
}

void SubTaskManager::FinishTask()
{
    ++subTaskData.finishedCount;
    EndTask();
}

void SubTaskManager::SkipTask()
{
    QuillvanePlugin::GA.LogEvent("SkipSubTask");
    QuillvanePlugin::Firebase.LogEvent("SkipSubTask");
    std::erase(MergeTaskManager::Instance()->currentTasks, subTaskData.taskItem);
    EndTask();
    MergeLogic::Instance()->OnItemCountChange();
}

// The truck leaves. Whoever is still showing the order keeps its record as it was.
void SubTaskManager::EndTask()
{
    subTaskData.taskItem = std::make_shared<MergeTask::TaskItem>();
    subTaskData.PlayedEnter = false;
    MergeLogic::Instance()->mergeScreen->HideCar();
    SaveData();
    const int minutes
        = CloudFlag::GetInt("SubTaskCD", static_cast<int>(SubTaskSettingData::Instance->interval));
    CountDownManager::Instance()->StartCountDown(KEY_REFRESH, minutes * 60, Local);
    CountDownManager::Instance()->OnComplete(KEY_REFRESH, Local, OnCoolDownEnd);
}

// --- Thinking of an order ---

void SubTaskManager::Generate()
{
    GameDebug::Log(TAG, "开始生成副任务");
    if (PaidTime::BeginsDay("SubTaskDay"))
        subTaskData.finishedCount = 0;
    const SubTaskSettingData& settings = *SubTaskSettingData::Instance;
    std::vector<int> wanted = FindSpareItems();
    if (static_cast<int>(wanted.size()) > settings.maxTaskCount)
        wanted.resize(std::max(settings.maxTaskCount, 0));

    std::vector<int> forced = FindForcedItems();
    std::erase_if(forced, [&wanted](int mergeId) { return Contains(wanted, mergeId); });
    while (static_cast<int>(wanted.size()) < settings.minTaskCount && !forced.empty()) {
        const int mergeId = forced[Random::Range(0, static_cast<int>(forced.size()))];
        wanted.push_back(mergeId);
        std::erase(forced, mergeId);
    }

    auto order
        = std::make_shared<MergeTask::TaskItem>(MergeTask::TaskItem { .type = MergeTask::TaskType::Sub });
    int value = 0;
    for (const int mergeId : wanted) {
        order->collects.push_back({ mergeId, 1 });
        value += MergeDataManager::Instance()->GetItemSellValue(mergeId);
    }
    const int coins = static_cast<int>(std::ceil(settings.coinTime * static_cast<float>(value)));
    order->rewards = { subTaskData.finishedCount == 0
            ? settings.firstReward
            : MergeReward { .type = MergeReward::RewardType::Coin, .count = coins } };
    subTaskData.taskItem = std::move(order);
    SaveData();
}

// What the player holds of groups that nothing is ordered of, as far as the chains allow it.
std::vector<int> SubTaskManager::FindSpareItems() const
{
    std::set<int> usedGroups;
    for (const TaskItemPtr& order : MergeTaskManager::Instance()->currentTasks)
        for (const MergeTask::CollectItem& wanted : order->collects)
            usedGroups.insert(ItemGroup::Of(wanted.mergeId));
    std::vector<int> spare;
    for (const auto& [mergeId, count] : MergeLogic::Instance()->dictItemCount) {
        const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
        if (!usedGroups.contains(group) && IsPlainItem(group, level)
            && SubTaskSettingData::InRange(group, level))
            spare.push_back(mergeId);
    }
    return spare;
}

// What fills up a short order: items that the player has made before.
std::vector<int> SubTaskManager::FindForcedItems() const
{
    const MergeLogic& board = *MergeLogic::Instance();
    std::vector<int> forced;
    for (const auto* tree : ChainSettingData::Instance->GetCurrentTrees())
        for (const int mergeId : tree->forceSubTaskId) {
            const auto [group, level] = MergeDataManager::ParseMergeId(mergeId);
            if (board.GetUserMergedInfo(group, 0) >= BookState::Merged
                && board.GetUserMergedInfo(group, level) >= BookState::Merged)
                forced.push_back(mergeId);
        }
    return forced;
}
