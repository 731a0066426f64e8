#pragma once

#include "board/MergeTask.h"
#include "framework/SingleInstance.h"

// The feed of endless orders, once the main chapters are over.
class NewInfiniteTaskManager : public SingleInstance<NewInfiniteTaskManager> {
public:
    NewInfiniteTaskManager()
        : SingleInstance(RefuseSecond { "重复的单例：InfiniteTaskManager" })
    {
    }

    static bool IsActive() { return false; }

    void FinishTask(int orderId) { }
    // Orders for what the player has plenty of.
    void TryCreateCoverTask(const MergeTask::TaskItem& order) { }
    void TryCreateCoverTask(int mergeId) { }
};
