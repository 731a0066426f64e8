#pragma once

#include "framework/SingleInstance.h"

// The feed of the side order, which a truck brings.
class SubTaskManager : public SingleInstance<SubTaskManager> {
public:
    SubTaskManager()
        : SingleInstance(RefuseSecond { "重复的单例：SubTaskManager" })
    {
    }

    static bool IsActive() { return false; }

    void InitRunningData(bool isReload) { }
    void FinishTask() { }
};
