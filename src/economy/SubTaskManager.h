#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

// The feed of the side order, which a truck brings: it buys what the player holds and no other order wants.
// Delivered or sent away, it comes back with the next one after a while.
class SubTaskManager : public SingleInstance<SubTaskManager> {
public:
    static constexpr const char* TAG = "SubTaskManager";
    static constexpr const char* KEY_DATA = "SubTaskDataNew";
    static constexpr const char* KEY_REFRESH = "RefreshSubTask"; // count-down to the next one

    struct SubTaskData {
        TaskItemPtr taskItem = std::make_shared<MergeTask::TaskItem>(); // wants nothing while there is none
        int finishedCount = 0; // delivered today
        bool PlayedEnter = false; // the truck has been seen to arrive

        JSON_FIELDS(SubTaskData, taskItem, finishedCount, PlayedEnter)
    };

    SubTaskManager();

    static bool IsActive();

    SubTaskData subTaskData;

    bool HasTask() const { return !subTaskData.taskItem->collects.empty(); }
    // Puts up the saved order, or a new one when its time has come.
    void InitRunningData(bool isCallBack);
    void FinishTask();
    void SkipTask();
    void OnPlayedShow(); // the truck arrives

private:
    void LoadData();
    void SaveData() const;
    void AddCurrentTask();
    void Generate();
    std::vector<int> FindSpareItems() const;
    std::vector<int> FindForcedItems() const;
    void EndTask();
};
