#pragma once

// Things that adverts unlock.
class AdsUnlockManager {
public:
    AdsUnlockManager() = delete;

    static void Init() { }
    // The device keeps adverts from knowing their player. Only some phones do.
    static bool IsIOSLATLimited() { return false; }
};
