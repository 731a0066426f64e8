/*
 * Feeds elite orders to the task manager on two independent tracks. The saved data holds the index
 * of the current group for each track, and FillTask puts up that group's orders unless a countdown
 * says that the track is resting. Finishing an order moves its track on and starts the rest, and
 * CheckData clears out orders of retired chains and fills again without waiting. Track indices
 * start at 0, chapter ids at 1.
 */
#include "economy/EliteTaskManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainManager.h"
#include "economy/ChainSettingData.h"
#include "engine/core/Contains.h"
#include "framework/App.h"
#include "framework/CountDownManager.h"
#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

#include <algorithm>

namespace {
constexpr auto Local = CountDownManager::CountDownType::Local;
constexpr int RestSeconds = 6 * 3600;

std::string RestKey(int track)
{
    return "EliteChapterRecover" + std::to_string(track);
}

// False as well when the order is null or there is no ChainManager, so such an order is never
// skipped as retired.
bool IsDisuseTask(const MergeTask::TaskItem* order)
{
    const auto* chains = ChainManager::Instance();
    return order && chains && chains->IsDisuseTask(*order);
}
}

EliteTaskManager::EliteTaskManager()
    : SingleInstance(RefuseSecond { "重复的单例：EliteTaskManager" })
{
    // The group indices must be there before FillTask picks orders by them.
    LoadData();
    if (IsActive())
        FillTask();
}

bool EliteTaskManager::IsActive()
{
    return !ChainSettingData::Instance->isNewRule && LocalUser::Current().FinishMainChapter();
}

void EliteTaskManager::LoadData()
{
    // Without a readable save, the data as it stands is written out at once.
    if (!ReadSaved(KEY_DATA, data))
        SaveData();
}

void EliteTaskManager::SaveData() const
{
    DB::SetString(KEY_DATA, RecordText(data));
}

// --- Tracks ---

const MergeTask::TaskChapter* EliteTaskManager::GetChapter(int track)
{
    const auto& chapters = MergeTaskManager::Instance()->mergeTask.eliteTaskGroups;
    const auto found = std::ranges::find(chapters, track + 1, &MergeTask::TaskChapter::chapterId);
    return found == chapters.end() ? nullptr : &*found;
}

const std::vector<int>* EliteTaskManager::GetCurrentTaskId(int track)
{
    const auto* chapter = GetChapter(track);
    const int group = data.Group(track);
    // An index equal to the number of groups means that the track is through: with 5 groups, 4 is
    // the last one and 5 is finished. A missing chapter counts as finished too.
    const bool isFinished = !chapter || group < 0 || group >= static_cast<int>(chapter->groups.size());
    return isFinished ? nullptr : &chapter->groups[group].tasks;
}

// Searches all groups of a track, not just the current one, so an order is found wherever its
// track stands.
int EliteTaskManager::GetGroup(int orderId)
{
    for (int track = 0; track < TrackCount; ++track)
        if (const auto* chapter = GetChapter(track))
            for (const MergeTask::TaskGroup& group : chapter->groups)
                if (Contains(group.tasks, orderId))
                    return track;
    return -1;
}

// --- Orders ---

void EliteTaskManager::FillTask()
{
    MergeTaskManager& orders = *MergeTaskManager::Instance();
    for (int track = 0; track < TrackCount; ++track) {
        // A resting track is left as it is, even if its next group is of a retired chain; that is
        // checked when the rest is over.
        if (CountDownManager::Instance()->HasCountDown(RestKey(track), Local))
            continue;
        const std::vector<int>* ids = GetCurrentTaskId(track);
        // The first order speaks for its whole group. If groups 2 and 3 begin with retired orders,
        // the index goes from 2 to 4, and the loop also ends when the track has no group left.
        while (ids && !ids->empty() && IsDisuseTask(orders.GetTaskItem(ids->front()))) {
            ++data.Group(track);
            ids = GetCurrentTaskId(track);
        }
        if (ids)
            orders.AddCurrentTasks(*ids, MergeTask::TaskType::Elite);
    }
    // Saves the indices that skipping has moved.
    SaveData();
}

void EliteTaskManager::FinishTask(int orderId)
{
    const int track = GetGroup(orderId);
    // Orders that belong to no elite track end here, so other kinds do no harm.
    if (track < 0)
        return;
    // Logged before the step, so that the event carries the group just finished: for group 2 it
    // says 2, then the index becomes 3 and six hours of rest begin.
    LogFinishChapterGroupEvent(track, data.Group(track));
    ++data.Group(track);
    CountDownManager::Instance()->StartCountDown(RestKey(track), RestSeconds, Local);
    SaveData();
}

void EliteTaskManager::CheckData()
{
    MergeTaskManager& hub = *MergeTaskManager::Instance();
    // Collected first, because the loop below takes orders out of the list that is searched here.
    std::vector<TaskItemPtr> retired;
    std::ranges::copy_if(hub.GetCurrentTasks(), std::back_inserter(retired), [](const TaskItemPtr& order) {
        return order->type == MergeTask::TaskType::Elite && IsDisuseTask(order.get());
    });
    if (retired.empty())
        return;
    for (const TaskItemPtr& order : retired) {
        hub.RemoveCurrentTasks(order->id);
        hub.RemoveBeforeDisuseTask(order->id);
        if (auto* board = MergeLogic::Instance())
            board->mergeScreen->OnTaskRemoveRefreshTask(order->id);
    }
    // Both tracks lose their rest, also one that had no retired order, since FillTask passes over
    // a resting track. The indices stay; FillTask itself steps over the retired groups.
    for (int track = 0; track < TrackCount; ++track)
        CountDownManager::Instance()->RemoveCountDown(RestKey(track), Local);
    FillTask();
}

void EliteTaskManager::LogFinishChapterGroupEvent(int track, int group)
{
    GameDebug::Log(MergeTaskManager::TAG, "FirbaseEvent: chapter :{} ,groupCount:{}", track, group);
    QuillvanePlugin::Firebase.LogEvent("finish_elite_group",
        { { std::string(FireBaseDimension::Level), LocalUser::Current().mergeLevel }, { "LT", App::LT() },
            { "chapter", track }, { "groupCount", group } });
}
