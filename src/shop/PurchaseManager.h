#pragma once

// Purchases with money.
class PurchaseManager {
public:
    int PurchaseCount() const { return 0; }
    // The first purchase came soon after the player did.
    bool IsEarlyPurchaseUser() const { return false; }
};
