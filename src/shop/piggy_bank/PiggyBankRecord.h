#pragma once

#include "engine/core/Clock.h"
#include "engine/core/Json.h"

#include <optional>

struct PurchaseOrder;

// A piggy bank as it is saved. Older content may lack its level, or room for its diamonds: it keeps both.
struct PiggyBankUserData {
    int currentLevel = 0;
    Ticks endTick = 0; // of its period; local. It tells one bank from all others
    int currentDiamond = 0;
    JSON_FIELDS(PiggyBankUserData, currentLevel, endTick, currentDiamond)
};

// The piggy banks in the save: the present one, and one of another time, because a clock may be wrong for a
// while. It alone decides which of them is the present one, when its time is over and whether it was sold.
// Nothing else takes diamonds out of one.
class PiggyBankRecord {
public:
    const std::optional<PiggyBankUserData>& Present() const { return present; } // none before the first
    void Load();
    void Reset();
    void PutIn(int diamonds);

    bool FollowClock(); // once a second; true when the other one has taken its place
    Ticks TimeLeft() const;
    bool IsOver() const { return TimeLeft() == 0; }
    void LevelDown(); // its time is over: a smaller one comes

    // A bank of that level was sold, with so many diamonds: a larger one comes. False for another save's.
    bool OnSold(const PurchaseOrder& order, int level, int diamonds);

private:
    void Begin(int level, int diamonds = 0);
    void Save() const;

    std::optional<PiggyBankUserData> present, other;
};
