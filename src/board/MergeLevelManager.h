#pragma once

#include "board/MergeLevel.h"
#include "framework/SingleInstance.h"

// How much experience each player level takes, and what reaching the next one pays.
class MergeLevelManager : public SingleInstance<MergeLevelManager> {
public:
    // Reads the table "MergeLevel", or "MergeLevel_1" for half of the players of a test.
    MergeLevelManager();
    // With a table of one's own, for tests and tools.
    explicit MergeLevelManager(MergeLevel table, int configIndex = 0);

    MergeLevel mergeLevel;

    // -1 lets the test group choose.
    void LoadData(int configIndex);
    const std::vector<MergeLevel::LevelConfig>& GetAllLevelConfig() const { return mergeLevel.levelConfigs; }
    int GetLevelExp(int level) const;
    // From the table's last level on, the items are a gift filled for the chains that the player works on;
    // `onlyConfig` asks for the table alone.
    std::vector<MergeReward> GetLevelReward(int level, bool onlyConfig) const;
    const MergeReward& GetLevelReward(int levelIndex, int rewardIndex) const;

    int ConfigIndex() const { return configIndex; }

private:
    MergeReward LevelGift(int level) const;
    void AddChainItems(int level, std::vector<MergeData::ProductItem>& contents) const;
    void AddOldChainItems(std::vector<MergeData::ProductItem>& contents) const;

    int configIndex = 0;
};
