#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The weekday gifts: one bundle a day for money, once the starter gift is over.
struct WeeklyGiftSettingData : QVSetting {
    static inline LoadedSetting<WeeklyGiftSettingData> Instance;
    static void Load();

    // Which window shows it.
    enum class WeeklyGift : int { RefillGift, ScissorGift, MixGift };

    struct WeeklyGiftItem {
        MergeRewards rewards;
        int purchaseId = 0; // code of the store product
        WeeklyGift type = WeeklyGift::RefillGift;
        std::vector<int> openDay; // Sunday is 0
        JSON_FIELDS(WeeklyGiftItem, rewards, purchaseId, type, openDay)
    };

    std::vector<WeeklyGiftItem> configs;

    JSON_FIELDS_DERIVED(WeeklyGiftSettingData, QVSetting, configs)
};
