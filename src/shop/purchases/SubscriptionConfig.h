/*
 * Holds the settings of the subscription, shared through one Instance.
 */
#pragma once

#include "framework/QVSetting.h"
#include "merging/MergeReward.h"

// What subscribers get.
struct SubscriptionConfig : QVSetting {
    // Load must fill it before SendDailyReward takes the present from it.
    static inline LoadedSetting<SubscriptionConfig> Instance;
    static void Load();

    int MaxHeartAdd = 1; // not read
    MergeReward DailyRewards;

    JSON_FIELDS_DERIVED(SubscriptionConfig, QVSetting, MaxHeartAdd, DailyRewards)
};
