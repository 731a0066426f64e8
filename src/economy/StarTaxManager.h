#pragma once

// Keeps the price of furniture in step with how hard the player's item chains are: it is divided by this
// factor, which changes when a room is finished.
class StarTaxManager {
public:
    StarTaxManager() = delete;

    static float GetTaxPercent(); // 1 while the tax is switched off
    static void OnUnlockNewRoom(); // takes the factor anew
};
