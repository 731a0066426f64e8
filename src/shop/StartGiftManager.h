#pragma once

// The starter gift: one cheap bundle, for a limited time.
class StartGiftManager {
public:
    StartGiftManager() = delete;

    static bool Closed() { return true; } // bought, or its time is over
    static bool IsActive() { return false; }
    static void StartCountDown() { }
    static void PredayLogic() { }
};
