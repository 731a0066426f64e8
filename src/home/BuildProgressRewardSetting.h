#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// What the player gets for finishing each room.
struct BuildProgressRewardSetting : QVSetting {
    static inline LoadedSetting<BuildProgressRewardSetting> Instance;
    static void Load();

    struct BuildProgressData {
        int roomIndex = 0; // for the reader: the place in the list decides
        MergeRewards targets;
        JSON_FIELDS(BuildProgressData, roomIndex, targets)
    };

    std::vector<BuildProgressData> Datas; // by room; the first one also holds for rooms after the last

    JSON_FIELDS_DERIVED(BuildProgressRewardSetting, QVSetting, Datas)
};
