#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The battle pass: its levels, what each gives, and how often merges drop its items.
struct BattlePassSettingData : QVSetting {
    static inline LoadedSetting<BattlePassSettingData> Instance;
    static void Load();

    int OpenLevel = 0; // player level that opens it
    std::vector<int> expConfigs; // experience to leave each level; the last one holds for the rest
    std::vector<MergeRewards> freeRewards; // by level, from 0 to 19
    std::vector<MergeRewards> paidRewards;
    int basePercent = 30; // chance in per cent of an item when a level 2 is merged
    int percentStep = 5; // added for each further level
    int highLevelPercent = 30; // chance in per cent that the item is a better one

    const MergeRewards* InvokeReward(int lv, bool freeReward) const; // null for a level that there is not

    JSON_FIELDS_DERIVED(BattlePassSettingData, QVSetting, OpenLevel, expConfigs, freeRewards, paidRewards,
        basePercent, percentStep, highLevelPercent)
};
