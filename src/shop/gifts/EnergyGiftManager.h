#pragma once

#include "merging/MergeReward.h"

#include <string>

// The energy gift: diamonds and energy for money, a few times a day.
class EnergyGiftManager {
public:
    EnergyGiftManager() = delete;

    static void OnUpdate(); // every frame
    static void PredayLogic();
    static int BuyCount(); // purchases of today
    static bool CanBuy();
    static std::string GetTimeStr(); // until midnight

    static std::vector<MergeReward> Goods();
    static void Buy();
    static void OnSold(); // for ShopManager, before the save: counts it
};
