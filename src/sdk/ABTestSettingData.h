#pragma once

#include "framework/QVSetting.h"
#include "sdk/ABTestManager.h"

#include <vector>

// The tests that give some players other settings than the rest.
struct ABTestSettingData : QVSetting {
    static inline std::shared_ptr<ABTestSettingData> Instance;
    static void Load();

    std::vector<ABTestManager::ABTestItem> ABTests;

    JSON_FIELDS_DERIVED(ABTestSettingData, QVSetting, ABTests)
};
