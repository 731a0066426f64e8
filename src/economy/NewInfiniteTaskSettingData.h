#pragma once

#include "framework/QVSetting.h"

#include <vector>

// How endless orders grow with the player.
struct NewInfiniteTaskSettingData : QVSetting {
    static inline LoadedSetting<NewInfiniteTaskSettingData> Instance;
    static void Load();

    // The orders of players up to a level.
    struct ConfigItem {
        int maxLevel = 0; // player level below which it holds
        int minContainerLevel = 0; // up to 30 % more levels, while a producer is below this
        float difficultTime = 0;
        std::vector<int> levelConfig = std::vector<int>(4); // the step of each order of a batch, from 1
        JSON_FIELDS(ConfigItem, maxLevel, minContainerLevel, difficultTime, levelConfig)
    };
    // What an order may be worth.
    struct ValueBand {
        int low = 0, high = 0;
    };

    std::vector<int> taskValueConfig; // rising values: an order of step 1 lies between the first two
    std::vector<int> taskRiseConfig; // after so many orders, all rise by a step
    std::vector<ConfigItem> ConfigItems; // by rising level: at least one
    std::vector<int> taskTargetGroup, taskTargetGroup2; // not read

    int GetCurrentConfigItemIndex() const; // -1 when the player has outgrown them all
    const ConfigItem& GetCurrentConfigItem() const; // the last one then
    // How much more is asked for now.
    float GetDifficultTime() const;
    ValueBand GetValueBand(int step, int orderCount) const;

    JSON_FIELDS_DERIVED(NewInfiniteTaskSettingData, QVSetting, taskValueConfig, taskRiseConfig, ConfigItems,
        taskTargetGroup, taskTargetGroup2)
};
