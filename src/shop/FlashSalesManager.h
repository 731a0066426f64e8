#pragma once

#include "board/MergeReward.h"

// The shelf of flash sales: six items of the board, the first three for coins, the others for diamonds. It is
// filled anew at fixed times of the day, for diamonds or for an advert.
class FlashSalesManager {
public:
    FlashSalesManager() = delete;

    static constexpr int SlotCount = 6;
    struct SaleData {
        int item = 0; // its id
        int count = 0; // so many can still be bought
        JSON_FIELDS(SaleData, item, count)
    };

    static bool IsActive();
    static void Init(); // once a run, whoever calls it first: reads the shelf of the save, or fills it
    static bool Inited();
    static void Reload(); // the save was replaced
    static void RefreshRandomItemGroup(); // fills it anew
    static int GetRefreshCost(); // diamonds
    static bool CanWatchAds(); // to fill it anew
    static void TrackAds();
    static std::string GetCountDownStr(); // until it is filled by itself

    // --- By slot, from 0 ---
    static const SaleData* GetSale(int slot); // null when it is empty
    static int GetSaleItemId(int slot); // -1 when it is empty or sold out
    static bool IsDiamondGroup(int slot) { return slot >= SlotCount / 2; }
    static void OnBuy(int slot); // one fewer is left

    // --- By item ---
    static bool HasCollectItem(int mergeId); // it is for sale
    static bool HasCollectSubItem(int mergeId); // or a lower level of its chain
    static int GetCoinCost(int mergeId);
    static int GetDiamondCost(int mergeId);
    // What it costs where it lies, and in what: diamonds or coins.
    static int GetSaleItemCost(int mergeId);
    static MergeReward::RewardType GetSaleItemCostType(int mergeId);
    static void OnBuyId(int mergeId);
};
