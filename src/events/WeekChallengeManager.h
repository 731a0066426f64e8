#pragma once

#include "framework/SingleInstance.h"

// The week's challenges, which count what the player does.
class WeekChallengeManager : public SingleInstance<WeekChallengeManager> {
public:
    WeekChallengeManager()
        : SingleInstance(TakeNewest {})
    {
    }

    bool IsActive() const { return false; }
    void OnMergeItem() { }
    void OnFinishTask() { }
};
