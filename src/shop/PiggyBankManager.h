#pragma once

#include "framework/SingleInstance.h"

#include <string>

// The piggy bank, which saves diamonds for stars earned.
class PiggyBankManager : public SingleInstance<PiggyBankManager> {
public:
    PiggyBankManager()
        : SingleInstance(KeepFirst {})
    {
    }

    static bool IsOpenAble() { return false; }
    static void PerDayLogic() { }

    void CheckData() { } // ends a period that is over
    bool IsActive() const { return false; }
    bool NeedPopTipWindow() const { return false; } // it has news for the player
    void OnGetStar(int stars) { }
    // Lets the full bank offer itself once more.
    void ResetPopFull() { }

    int CurrentLevel() const { return 1; }
    bool IsTopLevel() const { return false; }
    float CurProgress() const { return 0; } // 1 when it is full
    std::string GetTimeString() const { return {}; } // that is left
};
