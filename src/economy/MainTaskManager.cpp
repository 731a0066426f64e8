#include "economy/MainTaskManager.h"

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/SpContainerTaskManager.h"
#include "engine/core/Contains.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/SavedRecord.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <fmt/format.h>

using TaskGroup = MergeTask::TaskGroup;

MainTaskManager::MainTaskManager()
    : SingleInstance(RefuseSecond { "重复的单例：MainTaskManager" })
{
    LoadUserData();
    InitRunningData();
}

bool MainTaskManager::IsActive()
{
    return !LocalUser::Current().FinishMainChapter();
}

int MainTaskManager::GetCurrentChapterId() const
{
    return IsActive() ? userTaskData.chapterId : 99;
}

// --- The save ---

void MainTaskManager::LoadUserData()
{
    const bool isNew = !ReadSaved(KEY_CURRENT_TASKS, userTaskData) || userTaskData.chapterId < 1;
    if (isNew)
        userTaskData = { .chapterId = 1 };
    if (isNew && !CurrentChapter())
        return; // no table at all
    isWaiting = LacksOrders() || !GoOn();
    if (isWaiting)
        GameDebug::Log(MergeTaskManager::TAG, "The story waits for newer content");
}

// Newer content adds chapters, and groups and orders to the last one. What an earlier chapter lacks was removed.
bool MainTaskManager::LacksOrders() const
{
    const MergeTask::TaskChapter* chapter = CurrentChapter();
    if (!chapter)
        return true;
    if (chapter != &MergeTaskManager::Instance()->mergeTask.taskChapters.back())
        return false;
    const auto hasGroup
        = [chapter](int id) { return std::ranges::count(chapter->groups, id, &TaskGroup::groupId) > 0; };
    const auto hasOrder = [](int id) { return MergeTaskManager::Instance()->GetTaskItem(id) != nullptr; };
    const auto isWhole = [&](const TaskGroup& open) {
        return hasGroup(open.groupId) && std::ranges::all_of(open.tasks, hasOrder);
    };
    return !std::ranges::all_of(userTaskData.groups, isWhole)
        || !std::ranges::all_of(userTaskData.finishGroups, hasGroup);
}

bool MainTaskManager::GoOn()
{
    // An order that newer tables lack must not keep its group open.
    for (const TaskGroup& group : std::exchange(userTaskData.groups, {}))
        OpenGroup(group);
    return Advance();
}

void MainTaskManager::SaveUserData() const
{
    DB::SetString(KEY_CURRENT_TASKS, RecordText(userTaskData));
}

void MainTaskManager::ClearUserData()
{
    DB::DeleteKey(KEY_CURRENT_TASKS);
}

// Hands the open orders to the hub, which skips those that it has.
void MainTaskManager::InitRunningData()
{
    std::vector<int> ids;
    for (const TaskGroup& group : userTaskData.groups)
        ids.insert(ids.end(), group.tasks.begin(), group.tasks.end());
    if (IsActive())
        MergeTaskManager::Instance()->AddCurrentTasks(ids, MergeTask::TaskType::Main);
}

// --- Groups and chapters ---

const MergeTask::TaskChapter* MainTaskManager::CurrentChapter() const
{
    const auto& chapters = MergeTaskManager::Instance()->mergeTask.taskChapters;
    const auto found
        = std::ranges::find(chapters, userTaskData.chapterId, &MergeTask::TaskChapter::chapterId);
    return found == chapters.end() ? nullptr : &*found;
}

void MainTaskManager::OpenGroup(const TaskGroup& group)
{
    TaskGroup& opened = userTaskData.groups.emplace_back(group);
    std::erase_if(opened.tasks, [](int id) {
        const bool isMissing = !MergeTaskManager::Instance()->GetTaskItem(id);
        if (isMissing)
            GameDebug::LogError(MergeTaskManager::TAG, "There is no order {}", id);
        return isMissing;
    });
}

void MainTaskManager::FinishTask(int orderId)
{
    const auto group = std::ranges::find_if(
        userTaskData.groups, [orderId](const TaskGroup& open) { return Contains(open.tasks, orderId); });
    if (group != userTaskData.groups.end()) {
        group->tasks.erase(std::ranges::find(group->tasks, orderId));
        if (!Advance())
            FinishMainChapters();
        InitRunningData();
    }
    if (IsActive())
        SaveUserData();
}

// Closes finished groups and chapters and opens what follows, until there is something to do. False after the
// last chapter.
bool MainTaskManager::Advance()
{
    for (;;) {
        OpenNextGroups();
        auto& open = userTaskData.groups;
        const auto done
            = std::ranges::find_if(open, [](const TaskGroup& group) { return group.tasks.empty(); });
        if (done != open.end()) {
            LogFinishChapterGroupEvent();
            userTaskData.finishGroups.push_back(done->groupId);
            open.erase(done);
        } else if (!open.empty())
            return true;
        else if (GoToNextChapter())
            StartNewChapter();
        else
            return false;
    }
}

// Those that wait for no unfinished group.
void MainTaskManager::OpenNextGroups()
{
    const auto isFinished = [this](int id) { return Contains(userTaskData.finishGroups, id); };
    for (const TaskGroup& group : CurrentChapter()->groups) {
        const auto& open = userTaskData.groups;
        const bool isOpen = std::ranges::find(open, group.groupId, &TaskGroup::groupId) != open.end();
        if (!isOpen && !isFinished(group.groupId) && std::ranges::all_of(group.preGroups, isFinished))
            OpenGroup(group);
    }
}

bool MainTaskManager::GoToNextChapter()
{
    ++userTaskData.chapterId;
    if (CurrentChapter())
        return true;
    --userTaskData.chapterId;
    return false;
}

void MainTaskManager::StartNewChapter()
{
    userTaskData.finishGroups.clear();
    if (userTaskData.chapterId > LastChapterWithoutBasket && !GlobalVars::GotBasketUser())
        MergeLogic::Instance()->SendContainerBasket();
}

void MainTaskManager::FinishMainChapters()
{
    LocalUser::Current().SetFinishMainChapter(true);
    if (!DB::IsWriteLocked()) // the flag would not be kept, and the story would begin again
        ClearUserData();
    if (App::Instance()) // the rules run without an application, too
        GameBundleManager::BringBundle(std::string(SpContainerTaskManager::Bundle));
    MergeTaskManager::Instance()->StartEndlessTasks();
}

void MainTaskManager::LogFinishChapterGroupEvent() const
{
    const int chapter = userTaskData.chapterId, count = GetCurrentGroupId();
    GameDebug::Log(MergeTaskManager::TAG, "FirbaseEvent: chapter :{} ,groupCount:{}", chapter, count);
    QuillvanePlugin::Firebase.LogEvent("finish_group",
        { { std::string(FireBaseDimension::Level), LocalUser::Current().mergeLevel }, { "LT", App::LT() },
            { "chapter", chapter }, { "groupCount", count } });
    const std::string event = fmt::format("FinishChapter{}:Group{}", chapter, count);
    QuillvanePlugin::GA.LogEvent(event);
    GameDebug::Log(MergeTaskManager::TAG, event);
}
