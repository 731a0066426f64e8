#pragma once

#include "engine/core/Action.h"
#include "framework/SingleInstance.h"

#include <vector>

// The collection book: which item groups are on its pages, and how many rewards wait there for items that
// were merged for the first time.
class ItemManualManager : public SingleInstance<ItemManualManager> {
public:
    enum class Page { Normal, Container, Gift, Booster };

    ItemManualManager();

    Event<> OnClaimDataChange;

    int TotalCount() const; // rewards to claim
    int Count(Page page) const;
    const std::vector<int>& Groups(Page page) const;

    void LoadData(); // counts anew, from the board's record
    void OnItemMerged(int mergeId);
    void OnItemClaimed(int mergeId);
};
