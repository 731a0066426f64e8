#pragma once

#include "framework/SingleInstance.h"

// Values of items from tables of their own, while those are switched on.
class ItemValueManager : public SingleInstance<ItemValueManager> {
public:
    ItemValueManager()
        : SingleInstance(KeepFirst {})
    {
    }

    bool UseNewConfig() const { return false; }
    int GetTransactionValue(int mergeId) const { return 0; } // what it sells for
    int GetBaseDifficultyValue(int mergeId) const { return 0; } // what an order for it is worth
};
