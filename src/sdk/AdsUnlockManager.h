#pragma once

// Counts the adverts that the player has seen today.
class AdsUnlockManager {
public:
    AdsUnlockManager() = delete;

    static void Init(); // once the save is there
    static int GetAdsCountToday();
    // The device keeps adverts from knowing their player. Only some phones do.
    static bool IsIOSLATLimited() { return false; }
};
