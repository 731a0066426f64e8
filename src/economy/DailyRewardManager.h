#pragma once

// The presents of the day: a pack and an energy item, each once for nothing and then for adverts.
class DailyRewardManager {
public:
    DailyRewardManager() = delete;

    static constexpr int Pack = 3700, Energy = 2500; // the items
    static constexpr const char* PackAds = "DailyRewardPack"; // where adverts for them are offered
    static constexpr const char* EnergyAds = "DailyReward";

    static void PreDayLogic();
    static bool IsActive();

    // What is still to be had today, for nothing or for an advert.
    static bool CanGetFreeReward();
    static bool CanGetAdsPack();
    static bool CanGetFreeEnergy();
    static bool CanGetAdsEnergy();
    static int GetRedDotCount(); // how many of these
    static bool FinishedAllCollect(); // none of these

    // The item waits for room on the board. A free one is given once a day, whoever asks.
    static void GetPack(bool isFree);
    static void GetEnergy(bool isFree);
};
