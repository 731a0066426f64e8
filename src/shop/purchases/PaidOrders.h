#pragma once

#include "engine/core/Clock.h"
#include "merging/MergeReward.h"

#include <deque>
#include <string>
#include <vector>

struct PaidOrder {
    std::string transactionID, purchaseId;
    int purchaseCode = 0; // as its PurchaseOrder has it
    std::vector<MergeReward> gives;
    std::string account; // "" for a guest's
    bool isInCloud = false;
    Ticks offerEnd = 0; // as its PurchaseOrder has it

    JSON_FIELDS(PaidOrder, transactionID, purchaseId, purchaseCode, gives, account, isInCloud, offerEnd)
};

// What has been paid for: a list that only grows. It belongs to the player's account, not to one save, so that
// each save of his that comes into play gets what it lacks. A guest's orders belong to nobody yet, and then to
// the account that he signs in to. AccountOrders keeps the same list in the cloud for all devices.
class PaidOrders {
public:
    void Load(); // what can't be read is left out
    void Update(); // every frame: what has changed goes to the preferences, which are written at its end

    const std::deque<PaidOrder>& All() const { return orders; } // oldest first
    const PaidOrder* Find(const std::string& transactionId) const;
    void Add(PaidOrder order); // unless it is there

    // --- The account's list in the cloud ---
    // The next one that it lacks and that belongs there.
    const PaidOrder* NextFor(const std::string& account) const;
    void TakeIn(const PaidOrder& order); // it is there
    void Forget(const std::string& transactionId); // it is another account's

    int Changes() const { return changes; } // so many so far

private:
    std::deque<PaidOrder> orders;
    int changes = 0, storedChanges = 0;
};
