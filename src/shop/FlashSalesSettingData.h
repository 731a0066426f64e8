#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The shelf of flash sales. What it may offer is said by each item chain, in ChainSettingData.
struct FlashSalesSettingData : QVSetting {
    static inline LoadedSetting<FlashSalesSettingData> Instance;
    static void Load();

    // What the player's chains offer at present. An id stands for its level and all below.
    static std::vector<int> GetCurRange();
    static bool InRange(int group, int level);
    static bool AvaliableGroup(int group); // its chain offers it, now or later
    static int GetCanBuyCount(int mergeId); // so many of it lie on the shelf

    struct CanBuyCount {
        int minValue = 0;
        int count = 0;
        JSON_FIELDS(CanBuyCount, minValue, count)
    };
    struct Group {
        int infiniteLevel = 0;
        std::vector<int> salItems;
        float valueTime = 0;
        float diamondValueTime = 0;
        std::vector<CanBuyCount> canBuyCounts;
        JSON_FIELDS(Group, infiniteLevel, salItems, valueTime, diamondValueTime, canBuyCounts)
    };

    int OpenFlashSalesLevel = 0; // player level that opens the shelf
    std::vector<Group> configGroups; // not read
    int refreshTime = 720; // minutes until it is filled anew
    std::vector<int> containerConfig; // not read
    int refreshCost = 0; // diamonds for filling it at once
    float valueTime = 0; // an item's price in coins is its sell value times this
    float diamondValueTime = 0; // the same in diamonds

    JSON_FIELDS_DERIVED(FlashSalesSettingData, QVSetting, OpenFlashSalesLevel, configGroups, refreshTime,
        containerConfig, refreshCost, valueTime, diamondValueTime)
};
