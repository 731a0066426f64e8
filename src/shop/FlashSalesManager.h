#pragma once

#include "merging/MergeReward.h"

#include <string>
#include <vector>

// The shelf of flash sales: six items of the board, the first three for coins, the others for diamonds. It is
// filled anew at fixed times of the day, for diamonds or for an advert.
class FlashSalesManager {
public:
    FlashSalesManager() = delete;

    static constexpr int SlotCount = 6;
    struct SaleData {
        int item = -1; // its id; -1 for an empty slot
        int count = 0; // so many can still be bought
        JSON_FIELDS(SaleData, item, count)
    };

    static bool IsActive();
    // Once a run, whoever calls it first when the shelf is open: reads it from the save, or fills it.
    static void Init();
    static bool Inited();
    static void Reload(); // there is another save
    static void Forget(); // at the end of a game
    static void RefreshRandomItemGroup(); // fills it anew
    static int GetRefreshCost(); // diamonds
    static bool CanWatchAds(); // to fill it anew
    static void TrackAds();
    static std::string GetCountDownStr(); // until it is filled by itself

    // --- By slot, from 0 ---
    static const SaleData* GetSale(int slot); // null when it is empty
    static int GetSaleItemId(int slot); // -1 when it is empty or sold out
    static int GetCost(int slot); // in diamonds or coins
    static bool IsDiamondGroup(int slot) { return slot >= SlotCount / 2; }

    enum class SaleResult { Sold, TooExpensive, Changed };
    // Sells an item of a slot for what the player was shown. It waits for room on the board.
    static SaleResult Sell(int slot, int mergeId, int cost);

    // --- By item ---
    static bool HasCollectItem(int mergeId); // it is for sale
    static bool HasCollectSubItem(int mergeId); // or a lower level of its chain
    static int GetCoinCost(int mergeId);
    static int GetDiamondCost(int mergeId);
    static int GetSlot(int mergeId); // where it lies, first where some are left; -1 for nowhere
    // What it costs there, and in what: diamonds or coins.
    static int GetSaleItemCost(int mergeId);
    static MergeReward::RewardType GetSaleItemCostType(int mergeId);

private:
    static void StartPeriod();
    static void LoadUserData();
    static void SaveUserData();

    static std::vector<SaleData> shelf;
    static inline bool inited = false;
};
