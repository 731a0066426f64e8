#pragma once

#include "framework/SingleInstance.h"

#include <string>

// The battle pass season.
class BattlePassManager : public SingleInstance<BattlePassManager> {
public:
    BattlePassManager()
        : SingleInstance(KeepFirst {})
    {
    }

    struct BattlePassData {
        int level = 0, exp = 0;
        bool paid = false; // with the ticket that is bought
    };

    static bool IsOpenAble() { return false; }
    static void PerDayLogic() { }

    const BattlePassData* CurrentData() const { return nullptr; } // null without a season
    void OnUpdate() { } // every frame
    bool IsActive() const { return false; }
    bool FinishPass() const { return false; } // at its last level
    bool NeedPopTipWindow() const { return false; } // it has news for the player
    void OnGetExp(int points) { }
    int WaittingCollectRewardCount() const { return 0; } // rewards that can be taken now

    float GetLevelProgress() const { return 0; } // to the next level
    std::string GetDeltaTime(bool showDay) const { return {}; } // until the end of the season
};
