#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The order of the item groups in the collection book, on each of its pages.
struct MergeItemSortSettingData : QVSetting {
    static inline LoadedSetting<MergeItemSortSettingData> Instance;
    static void Load();

    std::vector<int> container; // producers
    std::vector<int> item;
    std::vector<int> gift;
    std::vector<int> booster;

    JSON_FIELDS_DERIVED(MergeItemSortSettingData, QVSetting, container, item, gift, booster)
};
