#pragma once

#include "framework/SingleInstance.h"

// The feed of elite orders.
class EliteTaskManager : public SingleInstance<EliteTaskManager> {
public:
    EliteTaskManager()
        : SingleInstance(RefuseSecond { "重复的单例：EliteTaskManager" })
    {
    }

    static bool IsActive() { return false; }

    void FinishTask(int orderId) { }
    void FillTask() { }
};
