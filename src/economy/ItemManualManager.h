#pragma once

#include "engine/core/Action.h"
#include "framework/SingleInstance.h"

#include <array>
#include <vector>

// The collection book: which item groups are on its pages, and how many rewards wait there for items that
// were merged for the first time.
class ItemManualManager : public SingleInstance<ItemManualManager> {
public:
    enum class Page { Normal, Container, Gift, Booster };
    static constexpr int PageCount = 4;

    ItemManualManager();

    Event<> OnClaimDataChange;

    int TotalCount() const; // rewards to claim
    int Count(Page page) const { return counts[static_cast<std::size_t>(page)]; }
    const std::vector<int>& Groups(Page page) const { return groups[static_cast<std::size_t>(page)]; }

    void LoadData(); // counts anew, from the board's record
    void OnItemMerged(int mergeId);
    void OnItemClaimed(int mergeId);

private:
    // On the first page that has the item's group.
    void ChangeCount(int mergeId, int difference);

    std::array<std::vector<int>, PageCount> groups;
    std::array<int, PageCount> counts {};
};
