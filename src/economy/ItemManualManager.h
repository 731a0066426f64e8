#pragma once

#include "framework/SingleInstance.h"

// Counts which items of the collection book have a reward to claim.
class ItemManualManager : public SingleInstance<ItemManualManager> {
public:
    ItemManualManager()
        : SingleInstance(KeepFirst {})
    {
    }

    void LoadData() { }
    void OnItemMerged(int mergeId) { }
    void OnItemClaimed(int mergeId) { }
};
