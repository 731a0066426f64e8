#pragma once

#include "merging/MergeReward.h"

// The table of player levels.
struct MergeLevel {
    struct LevelConfig {
        int exp = 0; // experience that takes the player from this level to the next
        std::vector<MergeReward> rewards; // what reaching the next level pays

        JSON_FIELDS(LevelConfig, exp, rewards)
    };

    // Level 1 first; at least one. Beyond the last one, levels get harder and pay by rule.
    std::vector<LevelConfig> levelConfigs;

    JSON_FIELDS(MergeLevel, levelConfigs)
};
