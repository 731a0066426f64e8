#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

class EliteTaskManager;
class MainTaskManager;
class NewInfiniteTaskManager;
class SubTaskManager;

// The hub of the orders that are shown now. Feeds (main chapters, side order, endless orders …) put orders
// in; a finished order goes back to its feed, which supplies the next one.
class MergeTaskManager : public SingleInstance<MergeTaskManager> {
public:
    static constexpr const char* TAG = "MergeTaskManager";
    static constexpr const char* KEY_BEFORE_DISUSE_TASKS = "BeforeDisuseTasks";

    // Reads the table "MergeTask" of the game data, then makes the feeds that are active.
    MergeTaskManager();
    // Reads that table on another thread for the next one that is made.
    static void ReadAhead();
    // With a table of one's own, for tests and tools.
    explicit MergeTaskManager(MergeTask table);
    ~MergeTaskManager();

    MergeTask mergeTask;
    // In the order in which they came. The records are the hub's own: changing one leaves the table alone.
    std::vector<TaskItemPtr> currentTasks;

    // Looking up the table; null when there is none.
    const MergeTask::TaskItem* GetTaskItem(int id) const;
    const MergeTask::TaskChapter* GetInfiniteTaskGroup(int level) const;
    const MergeTask::TaskChapter* GetSpContainerTaskGroup(int id) const;

    // Whether there is everything that an order wants: one from the save may be of another content.
    static bool CanBeServed(const MergeTask::TaskItem& order);

    const std::vector<TaskItemPtr>& GetCurrentTasks() const { return currentTasks; }
    // 99 and 999 when the main chapters are over.
    int GetCurrentChapterId() const;
    int GetCurrentGroupId() const;

    // Makes orders of the table current. One that is current already stays; one of a retired chain is
    // finished at once.
    void AddCurrentTasks(std::vector<int> ids, MergeTask::TaskType type);
    void AddCurrentTasks(int id, MergeTask::TaskType type);
    // Makes an order that a feed has thought of current, unless it is.
    void AddGeneratedTask(const MergeTask::TaskItem& order);
    void RemoveCurrentTasks(int id);

    // A handed-in order leaves. Its rewards are the board's business.
    void FinishTask(TaskItemPtr order);
    // An order leaves without pay because its chain retired.
    void FinishDisuseTask(TaskItemPtr order);
    // An order finished or an item arrived: the endless feed may want more of it.
    void TryCreateCoverTask(int mergeId);

    // Orders that were shown when their chain retired stay until they are handed in; their ids are saved.
    bool HasDisuseTask(int groupId) const;
    void TrySaveBeforeDisuseTask();
    void TryFinishCurrentDisuseTask();
    void RemoveBeforeDisuseTask(int id);
    void SaveUserData() const;

    // Makes all feeds anew after the save was replaced.
    void Reload();
    // The side order comes into play at a player level: makes its feed when it is due and missing.
    void TryStartSubTasks();
    // The main chapters are over.
    void StartEndlessTasks();

private:
    void LoadTaskConfig();
    void InitCurrentTasks();
    void LoadBeforeDisuseTasks();
    std::vector<TaskItemPtr>::iterator FindCurrent(int id);
    void Show(const TaskItemPtr& order);
    void ReturnToFeed(const MergeTask::TaskItem& order);
    void LogStars(const MergeTask::TaskItem& order) const;

    std::vector<int> beforeDisuseTasks;
    std::unique_ptr<MainTaskManager> mainTasks;
    std::unique_ptr<SubTaskManager> subTasks;
    std::unique_ptr<NewInfiniteTaskManager> infiniteTasks;
    std::unique_ptr<EliteTaskManager> eliteTasks;
};
