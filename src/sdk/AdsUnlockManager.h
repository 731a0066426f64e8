#pragma once

// Things that adverts unlock.
class AdsUnlockManager {
public:
    AdsUnlockManager() = delete;

    static void Init() { }
};
