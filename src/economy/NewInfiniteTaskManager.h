#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

#include <memory>

class SpContainerTaskManager;

// The feed of endless orders, once the main chapters are over. Whenever all are done it thinks of a new
// batch: orders for what the player has come furthest with. Beside these it asks for items that he has piled
// up, and it has orders to greet a new chain.
class NewInfiniteTaskManager : public SingleInstance<NewInfiniteTaskManager> {
public:
    static constexpr const char* TAG = "NewInfiniteTaskManager";
    static constexpr const char* KEY_DATA = "NewInfiniteTaskData";
    static constexpr int FirstTaskId = 10000; // their ids are above

    struct InfiniteTaskItem {
        MergeTask::TaskItem item;
        JSON_FIELDS(InfiniteTaskItem, item)
    };

    struct NewInfiniteTaskData {
        std::vector<InfiniteTaskItem> taskItems; // pending orders
        std::vector<int> currentRandomTargetGroup; // groups to ask for next, in random order
        int currentId = 0; // running number of the orders, up to 9999 and from 1 again

        int GetCurrentId(); // the next one
        int GetCurrentFinishCount() const;
        // Up to so many different groups, which are then used up.
        std::vector<int> GetRandomTargetGroup(int count);
        void RefillTargetGroup();
        static bool CanRefill(); // the player has a producer for which something can be asked
        void ResetTargetGroup() { currentRandomTargetGroup.clear(); }

        JSON_FIELDS(NewInfiniteTaskData, taskItems, currentRandomTargetGroup, currentId)
    };

    NewInfiniteTaskManager();
    ~NewInfiniteTaskManager();

    static bool IsActive(); // after the main chapters

    NewInfiniteTaskData taskData;

    void FinishTask(int orderId);
    // Makes a batch when nothing is pending. On a start, the pending orders go to the hub in any case.
    void FillTask(bool isInit);
    // Orders for what the player has too many of: after an order, and for each item that he gets.
    void TryCreateCoverTask(const MergeTask::TaskItem& finishedOrder);
    void TryCreateCoverTask(int mergeId);
    void OnStartNewChain(); // its first orders

    static int GetTaskStarValue(const std::vector<MergeTask::CollectItem>& collects);

private:
    void LoadData();
    void SaveData() const;
    void CheckData();
    void FixedNewChainTask();
    bool NeedFillTask() const;
    void OnFillComplete();

    // The order gets the next id and becomes a pending one.
    void AddTask(MergeTask::TaskItem order, bool toFront = false);
    void MakeTask(int step, std::vector<int>& targetGroups);

    std::unique_ptr<SpContainerTaskManager> eventTasks; // rides on this feed
};
