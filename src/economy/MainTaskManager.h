#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

// The feed of the main chapters' orders. A chapter is a set of groups: each opens when the groups that it
// depends on are finished, and the last one to be finished opens the next chapter.
class MainTaskManager : public SingleInstance<MainTaskManager> {
public:
    static constexpr const char* KEY_CURRENT_TASKS = "CurrentTasks";
    static constexpr int LastChapterWithoutBasket = 5;

    MainTaskManager();

    static bool IsActive(); // until the last chapter is finished, but not while the story waits
    // The save is further on than this content: the story stays there until newer content goes on with it.
    // Meanwhile all is as after the last chapter.
    static bool IsWaiting() { return Instance() && Instance()->isWaiting; }

    MergeTask::UserTaskData userTaskData;

    int GetCurrentChapterId() const; // 99 when all are finished
    int GetCurrentGroupId() const { return static_cast<int>(userTaskData.finishGroups.size()) + 1; }

    void FinishTask(int orderId);
    void SaveUserData() const;
    static void ClearUserData();

private:
    void LoadUserData();
    void InitRunningData();
    const MergeTask::TaskChapter* CurrentChapter() const;
    bool LacksOrders() const; // that the save has
    bool GoOn();
    void OpenGroup(const MergeTask::TaskGroup& group);
    bool Advance();
    void OpenNextGroups();
    bool GoToNextChapter();
    void StartNewChapter();
    void FinishMainChapters();
    void LogFinishChapterGroupEvent() const;

    bool isWaiting = false;
};
