#pragma once

#include <string>

// The starter gift: one cheap bundle, for a limited time.
class StartGiftManager {
public:
    StartGiftManager() = delete;

    static bool Closed() { return true; } // bought, or its time is over
    static bool IsActive() { return false; }
    static void StartCountDown() { }
    static void PredayLogic() { }

    static bool CanBuy() { return false; }
    static std::string GetTimeStr() { return {}; } // that is left
    static bool PopedToday() { return false; }
};
