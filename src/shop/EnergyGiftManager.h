#pragma once

// The energy gift: diamonds and energy for money, a few times a day.
class EnergyGiftManager {
public:
    EnergyGiftManager() = delete;

    static void OnUpdate() { } // every frame
    static void PredayLogic() { }
};
