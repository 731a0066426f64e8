#pragma once

// The presents that the player gets each day.
class DailyRewardManager {
public:
    DailyRewardManager() = delete;

    static void PreDayLogic() { }

    static bool IsActive() { return false; }
    // What is still to be had today, for nothing or for an advert.
    static bool CanGetFreeEnergy() { return false; }
    static bool CanGetAdsEnergy() { return false; }
    static bool CanGetFreeReward() { return false; }
    static bool CanGetAdsPack() { return false; }

    static int GetRedDotCount() { return 0; } // how many of these
};
