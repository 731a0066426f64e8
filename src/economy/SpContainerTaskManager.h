#pragma once

#include "framework/SingleInstance.h"

#include <string>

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

    // Its button on the home screen.
    std::string GetHudImgStr() const { return {}; }
    std::string GetHudNameStr() const { return {}; }
    void PopWindow(int index) { } // -1 for the event itself, or one of its rewards
};
