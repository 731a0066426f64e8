#pragma once

#include "board/MergeTask.h"
#include "engine/core/OrderedMap.h"
#include "framework/SingleInstance.h"
#include "merging/ItemValues.h"

#include <vector>

// What items are worth by tables of their own, while those are switched on: an item's worth follows how far
// the player has come with the chain that it grows from. Switched off, each level is worth twice the one
// before.
class ItemValueManager final : public SingleInstance<ItemValueManager>, public ItemValues {
public:
    static constexpr const char* TAG = "ItemValueManager";

    struct DifficultyValue {
        int rootGroup = 0; // the chain whose highest merged level counts
        float baseValue = 1; // of level 0
        float starRate = 1; // the higher, the fewer stars an order pays
        std::vector<float> values; // instead of `baseValue`, by that level; the last one holds for all above
    };

    ItemValueManager(); // reads the tables when they are switched on

    OrderedMap<int, DifficultyValue> difficultyValues; // by group
    OrderedMap<int, float> transactionValues; // by item id
    OrderedMap<int, int> coverTaskConfigs; // how many of an item are too many, by id

    static bool UseNewConfig();

    // What an order for it is worth: always, and at the player's progress.
    int GetBaseDifficultyValue(int mergeId) const override;
    int GetDifficultyValue(int mergeId) const;
    float GetDifficultyRatio(int mergeId) const; // of the second to the first
    int GetTransactionValue(int mergeId) const override; // what it sells for

    // The player has piled up an item that no order wants.
    bool NeedCreateCoverTask(int mergeId) const;
    int GetCoverTaskCollectCount(int mergeId) const; // how many an order then asks for

    int GetTaskStarValue(const std::vector<MergeTask::CollectItem>& collects) const; // stars for an order
    float GetStartRatio(int mergeId) const;

private:
    bool IsInForce() const override { return UseNewConfig(); }
    const DifficultyValue* FindDifficulty(int mergeId) const;
    static float CurrentValue(const DifficultyValue& difficulty);
};
