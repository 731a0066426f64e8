#pragma once

#include <string>

// Stars in exchange for other things.
class StarExchangeManager {
public:
    StarExchangeManager() = delete;

    static void PerDayLogic() { }

    static bool IsActive() { return false; }
    static bool PopedToday() { return false; }
    static std::string GetTimeString() { return {}; } // that is left
};
