#pragma once

#include "framework/SingleInstance.h"

// The feed of the special container event's orders. The endless feed makes it while the event runs.
class SpContainerTaskManager : public SingleInstance<SpContainerTaskManager> {
public:
    SpContainerTaskManager()
        : SingleInstance(KeepFirst {})
    {
    }

    static bool IsActive() { return false; }

    bool IsPlaying() const { return false; }
    bool HasTask() const { return false; }
    void FinishTask(int orderId) { }
    void OnInfiniteTaskFinished() { } // some have to be, before the event plays
    void TryStart() { }
    void FillTask(bool fillSelf) { }
    void OnFillComplete() { }
};
