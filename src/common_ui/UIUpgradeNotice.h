#pragma once

// Tells that there is a newer version of the game.
class UIUpgradeNotice {
public:
    UIUpgradeNotice() = delete;

    static bool ShowNotice() { return false; } // whether there is one to tell of
};
