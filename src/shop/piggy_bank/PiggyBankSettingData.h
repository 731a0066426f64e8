#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The piggy bank: it fills with diamonds while the player earns stars, and is bought with money.
struct PiggyBankSettingData : QVSetting {
    static inline LoadedSetting<PiggyBankSettingData> Instance;
    static void Load();

    struct PiggyBankLevel {
        int purchaseCode = 0; // code of the store product
        float showDiscount = 0; // share of the full price that is shown as paid
        int CdHour = 0; // hours until it is emptied
        int maxLimit = 0; // diamonds that it holds
        JSON_FIELDS(PiggyBankLevel, purchaseCode, showDiscount, CdHour, maxLimit)
    };

    int OpenLevel = 0; // player level that opens it
    std::vector<PiggyBankLevel> levelConfig = std::vector<PiggyBankLevel>(3);
    std::vector<float> starToDiamondTime = std::vector<float>(3); // diamonds for each star, by its level

    int TopLevel() const;
    const PiggyBankLevel& LevelAt(int level) const; // the nearest that there is
    int LevelOf(int purchaseCode) const; // -1 for another product

    JSON_FIELDS_DERIVED(PiggyBankSettingData, QVSetting, OpenLevel, levelConfig, starToDiamondTime)
};
