#pragma once

#include "framework/QVSetting.h"

// The energy gift: diamonds and energy for money, a few times a day.
struct EnergyGiftSettingData : QVSetting {
    static inline LoadedSetting<EnergyGiftSettingData> Instance;
    static void Load();

    int openLevel = 0; // player level from which it can be bought
    int perdayLimit = 0; // purchases a day
    int diamondCount = 0;
    int energyCount = 0;
    int purchaseId = 0; // code of the store product

    JSON_FIELDS_DERIVED(
        EnergyGiftSettingData, QVSetting, openLevel, perdayLimit, diamondCount, energyCount, purchaseId)
};
