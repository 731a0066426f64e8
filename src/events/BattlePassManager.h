#pragma once

#include "framework/SingleInstance.h"

// The battle pass season.
class BattlePassManager : public SingleInstance<BattlePassManager> {
public:
    BattlePassManager()
        : SingleInstance(KeepFirst {})
    {
    }

    static void PerDayLogic() { }

    void OnUpdate() { } // every frame
    bool IsActive() const { return false; }
    bool FinishPass() const { return false; } // at its last level
    void OnGetExp(int points) { }
};
