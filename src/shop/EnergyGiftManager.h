#pragma once

#include <string>

// The energy gift: diamonds and energy for money, a few times a day.
class EnergyGiftManager {
public:
    EnergyGiftManager() = delete;

    static void OnUpdate() { } // every frame
    static void PredayLogic() { }

    static bool CanBuy() { return false; }
    static std::string GetTimeStr() { return {}; } // until it can be bought again
};
