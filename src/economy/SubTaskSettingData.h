#pragma once

#include "framework/QVSetting.h"
#include "merging/MergeReward.h"

#include <vector>

// The side order, which buys what the player has to spare.
struct SubTaskSettingData : QVSetting {
    static inline LoadedSetting<SubTaskSettingData> Instance;
    static void Load();

    float interval = 30; // minutes between two
    float coinTime = 1.3f; // coins for each coin of sell value
    int minTaskCount = 3; // wanted items
    int maxTaskCount = 6;
    int openLevel = 7; // player level of the first one
    MergeReward firstReward; // for the first one of a day
    std::vector<int> canRecoveryIds, canForceIds; // not read

    // Whether the player's chains let it ask for an item.
    static bool InRange(int group, int level);

    JSON_FIELDS_DERIVED(SubTaskSettingData, QVSetting, interval, coinTime, minTaskCount, maxTaskCount,
        openLevel, firstReward, canRecoveryIds, canForceIds)
};
