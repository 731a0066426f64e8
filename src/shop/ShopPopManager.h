#pragma once

// Chooses the offer to show a player who lacks diamonds or energy.
class ShopPopManager {
public:
    ShopPopManager() = delete;

    // False when there was nothing to show. `skipShop`: not even the shop page.
    static bool PopWindow(bool asSubWindow, bool skipShop) { return false; }
};
