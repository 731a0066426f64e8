#pragma once

#include "framework/QVSetting.h"

// Whose play the game analytics follow, and how often they report.
struct ThinkingAnalyticsSettingData : QVSetting {
    static inline LoadedSetting<ThinkingAnalyticsSettingData> Instance;
    static void Load();

    std::string APPID_Android;
    std::string APPID_IOS, APPID_WebGL; // not read
    int newUserDuration = 0; // seconds between the reports of a sum
    int oldUserDuration = 0; // the same, once it has been reported often
    int changeDurationTimes = 0; // so many reports are often
    int percent = 100; // of the players are followed
    int samplingVersion = 99999999; // players who began with an older build are always followed

    JSON_FIELDS_DERIVED(ThinkingAnalyticsSettingData, QVSetting, APPID_Android, APPID_IOS, APPID_WebGL,
        newUserDuration, oldUserDuration, changeDurationTimes, percent, samplingVersion)
};
