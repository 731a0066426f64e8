#pragma once

#include "framework/SingleInstance.h"

// The week's challenges, which count what the player does.
class WeekChallengeManager : public SingleInstance<WeekChallengeManager> {
public:
    WeekChallengeManager()
        : SingleInstance(TakeNewest {})
    {
    }

    struct DayData {
        bool isFirstLadder = true; // the tasks that are open all at once
        bool collecedReward = false; // the day's reward is paid
    };
    DayData dayData;
    bool waittingPlayWeekGiftEffect = false; // a gift of the week was reached and is still to be shown

    static bool IsOpenAble() { return false; }
    bool CollectedAllWeekGift() const { return true; }

    void CheckEnd() { } // begins a new day
    void TryAnalyticsStart() { }
    void OnUseDiamond(int count) { }
    void OnGetStar(int count) { }
    bool IsActive() const { return false; }
    void OnMergeItem() { }
    void OnFinishTask() { }
};
