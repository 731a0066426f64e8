#pragma once

#include <string>

// Extra stars for orders, while an event or the paid battle pass gives them.
class ExtraStarManager {
public:
    ExtraStarManager() = delete;

    static int AddCount() { return 0; }
    static bool IsBpActive() { return false; } // the battle pass adds to them
    static bool IsActive() { return false; } // the event runs

    static bool IsTimeActive() { return false; } // and today is one of its days
    static std::string GetTimeStr() { return {}; } // that is left
};
