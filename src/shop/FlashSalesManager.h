#pragma once

#include "board/MergeReward.h"

// The shelf of flash sales.
class FlashSalesManager {
public:
    FlashSalesManager() = delete;

    static constexpr int SlotCount = 6; // for sale at the same time

    static inline bool inited = false;

    static void Init() { } // fills it, once a run
    static bool IsActive() { return false; }
    // It sells the item, or a lower level of its chain.
    static bool HasCollectItem(int mergeId) { return false; }
    static bool HasCollectSubItem(int mergeId) { return false; }
    static int GetSaleItemId(int slot) { return -1; } // -1 for none, and for one that is sold out
    // What an item costs, and in what: diamonds or coins.
    static int GetSaleItemCost(int mergeId) { return 0; }
    static MergeReward::RewardType GetSaleItemCostType(int mergeId) { return MergeReward::RewardType::Coin; }
    static void OnBuyId(int mergeId) { } // one fewer is left
};
