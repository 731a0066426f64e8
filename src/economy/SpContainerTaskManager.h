#pragma once

#include "board/MergeTask.h"
#include "economy/SpContainerSettingData.h"
#include "framework/SingleInstance.h"

#include <string>

using SpContainer = SpContainerSettingData::SpContainer;

// The feed of the special container event's orders. The event comes once, after the main chapters and some
// endless orders: the player gets a producer of its own, and one order at a time asks for what that makes.
// Its orders count towards presents; with the last present the event is over. The endless feed makes this one
// and fills it.
class SpContainerTaskManager : public SingleInstance<SpContainerTaskManager> {
public:
    static constexpr std::string_view Bundle = "ui/ui_spcontainer";
    static constexpr const char* KEY_DATA = "SpContainerTaskData";
    static constexpr int FirstTaskId = 20000; // generated orders have ids above

    struct SpContainerTaskData {
        SpContainer currentSpContainer = SpContainer::None; // the running event
        std::vector<MergeTask::TaskItem> taskItem; // its pending orders: one at most
        std::vector<SpContainer> finishedContainers; // events that are over
        std::vector<int> currentRandomTargetGroup; // groups to ask for next, in random order
        int openTaskCount = 0; // endless orders until it plays
        int finishedTaskCount = 0; // its own orders that were served
        std::vector<int> gotReward; // targets that are paid
        int curDifficultyIndex = 0;
        bool waittingStart = false; // the player has not got his producer yet
        int currentId = 0; // running number of generated orders, up to 9999 and from 1 again

        void StartNewEvent(SpContainer container);
        std::vector<int> GetRandomTargetGroup(int count); // up to so many different ones
        int GetCurrentId();
        int GetCurrentFinishCount() const { return currentId; }

        JSON_FIELDS(SpContainerTaskData, currentSpContainer, taskItem, finishedContainers,
            currentRandomTargetGroup, openTaskCount, finishedTaskCount, gotReward, curDifficultyIndex,
            waittingStart, currentId)
    };

    SpContainerTaskManager();

    static bool IsActive();
    bool IsPlaying() const;
    bool HasTask() const { return !taskData.taskItem.empty(); }

    SpContainerTaskData taskData;

    // --- For the endless feed and the order hub ---
    void CheckData(); // after a load, when the endless orders are there
    void OnInfiniteTaskFinished(); // some have to be, before the event plays
    void TryStart(); // the player gets what the event begins with
    void FillTask(bool fillSelf); // `fillSelf`: only with the orders that the event's table has
    void OnFillComplete();
    void FinishTask(int orderId);

    // --- What is shown ---
    float GetCurrentProgress() const; // towards the last target
    std::string GetHudImgStr() const { return "pinata_6"; }
    std::string GetHudNameStr() const;
    void PopWindow(int index); // -1 for the event itself, or a target whose present is to be taken

private:
    using Config = SpContainerSettingData::SpContainerConfig;
    const Config* CurrentConfig() const; // null when no event runs
    void LoadData();
    void SaveData() const;
    void CheckOpen();
    void OnStartEvent();
    const MergeTask::TaskItem* NextFixedTask() const; // null when all are done
    bool GenerateTask(MergeTask::TaskItem& order);
    void TrySendReward();
    bool HasAllPresents(const Config& config) const;
    void OnEndEvent();
};
