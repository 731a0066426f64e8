#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The starter gift: one cheap bundle for a new player, for a limited time.
struct StartGiftSettingData : QVSetting {
    static inline LoadedSetting<StartGiftSettingData> Instance;
    static void Load();

    float duration = 0; // seconds that it is offered
    MergeRewards rewards;
    int purchaseId = 0; // code of the store product
    int openLevel = 0; // player level that starts the offer
    float discountPercent = 0; // share of the full price that is shown as paid

    JSON_FIELDS_DERIVED(
        StartGiftSettingData, QVSetting, duration, rewards, purchaseId, openLevel, discountPercent)
};
