#pragma once

#include "framework/SingleInstance.h"

// The feed of the main chapters' orders.
class MainTaskManager : public SingleInstance<MainTaskManager> {
public:
    MainTaskManager()
        : SingleInstance(RefuseSecond { "重复的单例：MainTaskManager" })
    {
    }

    static bool IsActive() { return false; }

    int GetCurrentChapterId() const { return 99; }
    int GetCurrentGroupId() const { return 999; }
    void FinishTask(int orderId) { }
};
