#pragma once

#include "framework/QVSetting.h"

#include <vector>

// Energy: how much a player has, how it refills and what more of it costs.
struct HeartConfig : QVSetting {
    static inline LoadedSetting<HeartConfig> Instance;
    static void Load();
    void OnRuntimeLoadComplete() override;

    struct HeartPrice {
        int price = 0; // diamonds
        int count = 0; // energy bought
        JSON_FIELDS(HeartPrice, price, count)
    };

    int maxCount = 100; // capacity
    int interval = 90; // seconds until one more is there
    // For the day's first, second, … purchase.
    std::vector<HeartPrice> priceGroup = std::vector<HeartPrice>(5);
    std::vector<HeartPrice> priceGroupNew = std::vector<HeartPrice>(5); // for players by the newer rule
    int adsGetCount = 40; // for an advert
    int adsPlusGetCount = 60; // for a doubled one

    JSON_FIELDS_DERIVED(
        HeartConfig, QVSetting, maxCount, interval, priceGroup, priceGroupNew, adsGetCount, adsPlusGetCount)
};
