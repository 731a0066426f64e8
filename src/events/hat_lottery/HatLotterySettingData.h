#pragma once

#include "framework/QVSetting.h"
#include "merging/MergeReward.h"

#include <vector>

// The hat lottery: rounds of picking the hat that hides a prize.
struct HatLotterySettingData : QVSetting {
    static inline LoadedSetting<HatLotterySettingData> Instance;
    static void Load();

    static constexpr int GroupRounds = 5; // rounds that share their prizes

    // The prizes of a group.
    struct RandomPoolItem {
        MergeReward forceItem; // offered in each normal round
        std::vector<MergeReward> rewardPool; // two more are drawn from here: at least two
        std::vector<MergeReward> forceRoundItems; // the four of the lucky round
        JSON_FIELDS(RandomPoolItem, forceItem, rewardPool, forceRoundItems)
    };

    std::vector<MergeReward> GetRewards(int round) const; // three, or the four of a lucky round
    int GetPlayPrice(int playTime) const; // in diamonds, after so many plays today
    float GetWinPercent(int round) const;
    bool IsFinish(int round) const { return MaxRound < round; }
    bool IsLuckyRound(int round) const { return LuckyRundInterval > 0 && round % LuckyRundInterval == 0; }
    bool IsRookieRound(int round) const { return round <= RookieRound; }

    int OpenHatLotteryLevel = 0; // player level that opens it
    int MaxRound = 0; // rounds of one play
    int RookieRound = 0; // the first rounds, which are always won
    int LuckyRundInterval = 0; // every so many rounds, one is lucky
    int CanAdsRound = 0; // last round in which an advert saves a lost play
    int DefaultCost = 0; // diamonds for the first retry
    float CostTime = 0; // each further retry costs so many times more
    float ReducePercent = 0; // per cent taken off the chance for each win in a row
    std::vector<float> WinPercent; // chance in per cent: one for rounds 1 to 4, then one for every five
    std::vector<int> Price; // diamonds for the day's first, second, … play; the last one holds for the rest
    std::vector<RandomPoolItem> randomItems; // one for every five rounds

    JSON_FIELDS_DERIVED(HatLotterySettingData, QVSetting, OpenHatLotteryLevel, MaxRound, RookieRound,
        LuckyRundInterval, CanAdsRound, DefaultCost, CostTime, ReducePercent, WinPercent, Price, randomItems)
};
