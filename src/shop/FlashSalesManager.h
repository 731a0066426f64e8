#pragma once

// The shelf of flash sales.
class FlashSalesManager {
public:
    FlashSalesManager() = delete;

    static void Init() { } // fills it, once a run
};
