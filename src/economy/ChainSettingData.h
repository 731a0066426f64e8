#pragma once

#include "board/MergeTask.h"
#include "framework/QVSetting.h"

// The item chains: a producer with the chains that it makes, when they open and retire, and what comes with
// them.
struct ChainSettingData : QVSetting {
    static inline LoadedSetting<ChainSettingData> Instance;
    static void Load();

    struct ChainTree {
        struct CanBuyCount {
            int minValue = 0; // from this item value on
            int count = 0; // so many may be bought
            JSON_FIELDS(CanBuyCount, minValue, count)
        };
        struct FlashSaleGroup {
            std::vector<int> idList; // item ids
            std::vector<CanBuyCount> canBuyCounts;
            JSON_FIELDS(FlashSaleGroup, idList, canBuyCounts)
        };

        int containerGroupId = 0; // the producer's group; every chain of a player needs its tree
        std::vector<int> coverGroupId; // the groups that it makes
        // Player level that opens the chain; by the old rule, that begins its retirement.
        int startDisuseLevel = 0;
        int finishDisuseLevel = 0; // player level that ends its retirement
        int activeLevel = 0; // player level that makes it active, by the new rule
        int nextGroupId = -1; // producer group that follows it
        std::vector<FlashSaleGroup> flashSaleList;
        std::vector<int> infiniteGroup1, infiniteGroup2; // groups that endless orders ask for
        std::vector<int> subTaskId; // side orders
        std::vector<int> forceSubTaskId; // side orders when the chain starts
        std::vector<MergeTask::TaskItem> taskItem; // orders when the chain starts
        std::vector<MergeTask::TaskItem> taskItemLater;
        std::vector<float> difficultScore;

        JSON_FIELDS(ChainTree, containerGroupId, coverGroupId, startDisuseLevel, finishDisuseLevel,
            activeLevel, nextGroupId, flashSaleList, infiniteGroup1, infiniteGroup2, subTaskId,
            forceSubTaskId, taskItem, taskItemLater, difficultScore)
    };

    struct ContainerCount {
        int level = 0;
        int count = 0;
        JSON_FIELDS(ContainerCount, level, count)
    };
    struct ContainerLevelReward {
        std::vector<ContainerCount> rewards;
        JSON_FIELDS(ContainerLevelReward, rewards)
    };

    bool isNewRule = false; // which of the two rules for chains holds
    std::vector<ChainTree> chainTree;
    // Producers in the gifts of high player levels: row by row while a chain upgrades.
    std::vector<ContainerLevelReward> levelRewards;
    std::vector<MergeReward> extraRewards; // in those gifts when no chain upgrades
    int inStoreReward = 1; // diamonds for claiming an item in the container store

    // Null when the group has none.
    const ChainTree* GetTree(int groupId) const;
    std::vector<const ChainTree*> GetCurrentTrees() const; // of the chains that the player has now

    JSON_FIELDS_DERIVED(
        ChainSettingData, QVSetting, isNewRule, chainTree, levelRewards, extraRewards, inStoreReward)
};
