#pragma once

#include "framework/SingleInstance.h"

// The battle pass season.
class BattlePassManager : public SingleInstance<BattlePassManager> {
public:
    BattlePassManager()
        : SingleInstance(KeepFirst {})
    {
    }

    bool IsActive() const { return false; }
    bool FinishPass() const { return false; } // at its last level
    void OnGetExp(int points) { }
};
