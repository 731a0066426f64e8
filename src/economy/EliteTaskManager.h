#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

#include <array>

// The feed of elite orders, which the older chain rule has after the main chapters. On each of two tracks one
// group of orders follows the other, with a rest of some hours in between.
class EliteTaskManager : public SingleInstance<EliteTaskManager> {
public:
    static constexpr const char* KEY_DATA = "EliteTaskData";
    static constexpr int TrackCount = 2; // track 0 goes through elite chapter 1, track 1 through chapter 2

    // How many groups of each track are behind the player.
    struct EliteUserTaskData {
        int group0 = 0, group1 = 0;
        int& Group(int track) { return track == 0 ? group0 : group1; }
        JSON_FIELDS(EliteUserTaskData, group0, group1)
    };

    EliteTaskManager();

    static bool IsActive();

    EliteUserTaskData data;

    // Puts up the orders of every track that has rested.
    void FillTask();
    void FinishTask(int orderId);
    // Orders of retired chains leave. As nobody served them, the next ones come at once.
    void CheckData();

private:
    void LoadData();
    void SaveData() const;
    static const MergeTask::TaskChapter* GetChapter(int track);
    const std::vector<int>* GetCurrentTaskId(int track); // null when the track is finished
    static int GetGroup(int orderId); // its track; -1 for none
    static void LogFinishChapterGroupEvent(int track, int group);
};
