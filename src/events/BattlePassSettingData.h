#pragma once

#include "framework/QVSetting.h"

// The battle pass: how often merges drop its items.
struct BattlePassSettingData : QVSetting {
    static inline std::shared_ptr<BattlePassSettingData> Instance;

    int basePercent = 0; // chance in per cent when a level 2 is merged
    int percentStep = 0; // added for each further level
    int highLevelPercent = 0; // chance in per cent that the item is a better one

    JSON_FIELDS_DERIVED(BattlePassSettingData, QVSetting, basePercent, percentStep, highLevelPercent)
};
