#pragma once

#include "board/MergeTask.h"
#include "framework/QVSetting.h"

// The two sub games, which have boards and orders of their own.
struct SubGameSettingData : QVSetting {
    static inline LoadedSetting<SubGameSettingData> Instance;
    static void Load();

    std::vector<int> JewelMinerOpenDay; // not read: the calendar decides
    int JewelMinerOpenLevel = 0; // player level that opens it
    std::vector<MergeTask::TaskItem> JewelMinerTask;
    std::vector<int> MasterBuilderOpenDay; // not read
    int MasterBuilderOpenLevel = 0;
    std::vector<MergeTask::TaskItem> MasterBuilderTask;

    JSON_FIELDS_DERIVED(SubGameSettingData, QVSetting, JewelMinerOpenDay, JewelMinerOpenLevel, JewelMinerTask,
        MasterBuilderOpenDay, MasterBuilderOpenLevel, MasterBuilderTask)
};
