#pragma once

#include "framework/QVSetting.h"

// The hot air balloon that crosses the board with a present.
struct HotAirBloonSettingData : QVSetting {
    static inline LoadedSetting<HotAirBloonSettingData> Instance;
    static void Load();

    int openLevel = 6; // player level from which it comes
    int interval = 420; // seconds between two
    int reduceInterval = 30; // not read
    int minInterval = 240; // shortest time between two
    int duration = 30; // seconds that it stays
    float slowTime = 1.3f; // how much slower it flies near the middle
    int valueLine = 32; // value of the items that it brings
    float diamondTime = 1.2f; // an item's price in diamonds is its value times this

    JSON_FIELDS_DERIVED(HotAirBloonSettingData, QVSetting, openLevel, interval, reduceInterval, minInterval,
        duration, slowTime, valueLine, diamondTime)
};
