#pragma once

#include "framework/LocalizationManager.h"
#include "framework/QVSetting.h"

#include <vector>

// Which languages the game offers.
struct LocalizationSettingData : PackagedSetting {
    static inline LoadedSetting<LocalizationSettingData> Instance;

    std::vector<GameLanguage> activeLanguages;
    std::vector<std::string> sourceExcelPath; // for the authoring tools
    JSON_FIELDS_DERIVED(LocalizationSettingData, PackagedSetting, activeLanguages, sourceExcelPath)
};
