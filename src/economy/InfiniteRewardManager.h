#pragma once

#include "framework/SingleInstance.h"
#include "merging/MergeReward.h"

#include <string>

// The infinite reward, a ladder of presents.
class InfiniteRewardManager : public SingleInstance<InfiniteRewardManager> {
public:
    InfiniteRewardManager()
        : SingleInstance(RefuseSecond { "重复的单例：InfiniteRewardManager" })
    {
    }

    static bool IsOpenAble() { return false; }
    static bool IsActive() { return false; }
    static bool PopedToday() { return false; }
    static void PerDayLogic() { }

    MergeReward FirstReward() const { return {}; } // of the next step
    bool FreeReward() const { return false; } // that step costs nothing
    bool WatchedAdsToday() const { return false; }

    void OnUpdate() { } // every frame

    std::string GetCountDown() const { return {}; } // to its end
};
