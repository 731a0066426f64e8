#pragma once

// Chooses the offer to show to a player who lacks diamonds or energy.
class ShopPopManager {
public:
    ShopPopManager() = delete;

    // The first offer that applies, or else the shop, unless `skipShop`. True when it was an offer. The
    // caller has set GlobalVars::PurchaseSource.
    static bool PopWindow(bool asSubWindow, bool skipShop);
};
