#pragma once

// Extra stars for orders, while an event or the paid battle pass gives them.
class ExtraStarManager {
public:
    ExtraStarManager() = delete;

    static int AddCount() { return 0; }
    static bool IsBpActive() { return false; } // the battle pass adds to them
    static bool IsActive() { return false; } // the event runs
};
