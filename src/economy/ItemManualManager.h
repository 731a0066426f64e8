#pragma once

#include "engine/core/Action.h"
#include "framework/SingleInstance.h"

// Counts which items of the collection book have a reward to claim.
class ItemManualManager : public SingleInstance<ItemManualManager> {
public:
    ItemManualManager()
        : SingleInstance(KeepFirst {})
    {
    }

    Event<> OnClaimDataChange;

    int TotalCount() const { return 0; } // rewards to claim
    void LoadData() { }
    void OnItemMerged(int mergeId) { }
    void OnItemClaimed(int mergeId) { }
};
