#pragma once

#include "framework/QVSetting.h"
#include "merging/MergeReward.h"

#include <vector>

// The infinite reward: a ladder of presents, some free, some for adverts or money.
struct InfiniteRewardSettingData : QVSetting {
    static inline LoadedSetting<InfiniteRewardSettingData> Instance;
    static void Load();

    // One step of the ladder.
    struct InfiniteReward {
        std::vector<MergeReward> rewards;
        JSON_FIELDS(InfiniteReward, rewards)
    };
    // A ladder that comes with a product.
    struct PurchaseConfig {
        int purchaseId = 0;
        std::vector<InfiniteReward> config;
        JSON_FIELDS(PurchaseConfig, purchaseId, config)
    };

    int openLevel = 6; // player level that opens it
    int AdsRound = 2; // rounds paid with adverts
    std::vector<InfiniteReward> configs;
    std::vector<PurchaseConfig> purchaseConfigs;

    JSON_FIELDS_DERIVED(InfiniteRewardSettingData, QVSetting, openLevel, AdsRound, configs, purchaseConfigs)
};
