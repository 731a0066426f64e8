#pragma once

#include "framework/SingleInstance.h"

// The week's challenges, which count what the player does.
class WeekChallengeManager : public SingleInstance<WeekChallengeManager> {
public:
    WeekChallengeManager()
        : SingleInstance(TakeNewest {})
    {
    }

    static bool IsOpenAble() { return false; }

    void CheckEnd() { } // begins a new day
    void TryAnalyticsStart() { }
    void OnUseDiamond(int count) { }
    void OnGetStar(int count) { }
    bool IsActive() const { return false; }
    void OnMergeItem() { }
    void OnFinishTask() { }
};
