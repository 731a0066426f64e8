#pragma once

#include "framework/SingleInstance.h"

// The piggy bank, which saves diamonds for stars earned.
class PiggyBankManager : public SingleInstance<PiggyBankManager> {
public:
    PiggyBankManager()
        : SingleInstance(KeepFirst {})
    {
    }

    bool IsActive() const { return false; }
    void OnGetStar(int stars) { }
    // Lets the full bank offer itself once more.
    void ResetPopFull() { }
};
