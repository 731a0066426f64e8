#pragma once

#include "framework/SingleInstance.h"

// The feed of the special container event's orders. The endless feed makes it while the event runs.
class SpContainerTaskManager : public SingleInstance<SpContainerTaskManager> {
public:
    SpContainerTaskManager()
        : SingleInstance(RefuseSecond { "重复的单例：SpContainerTaskManager" })
    {
    }

    void FinishTask(int orderId) { }
};
