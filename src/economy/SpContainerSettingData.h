#pragma once

#include "board/MergeRewards.h"
#include "framework/QVSetting.h"

// The special container events: a producer of their own, orders and milestones.
struct SpContainerSettingData : QVSetting {
    static inline LoadedSetting<SpContainerSettingData> Instance;
    static void Load();

    enum class SpContainer : int { None, Pinata, Max };

    struct SpContainerTarget {
        int finishCount = 0; // event orders to finish
        MergeRewards rewards;
        JSON_FIELDS(SpContainerTarget, finishCount, rewards)
    };

    struct SpContainerConfig {
        SpContainer spContainer = SpContainer::None;
        int preOpenTaskCount = 20; // endless orders to finish before it starts
        int magicWandId = 0; // item given at its start
        std::vector<int> useGroupId; // groups that turn into ordinary items at its end
        std::vector<SpContainerTarget> targets; // milestones in order
        std::vector<int> taskTargetGroup; // groups that its orders ask for
        int containerGroup = 0; // its producer
        std::vector<float> difficultyTime; // by how far that is merged

        JSON_FIELDS(SpContainerConfig, spContainer, preOpenTaskCount, magicWandId, useGroupId, targets,
            taskTargetGroup, containerGroup, difficultyTime)
    };

    std::vector<SpContainerConfig> configs;

    static const SpContainerConfig* Get(SpContainer container); // null when there is none

    JSON_FIELDS_DERIVED(SpContainerSettingData, QVSetting, configs)
};
