#pragma once

#include "sdk/AF.h"
#include "sdk/AdsAdapter.h"
#include "sdk/FireBaseDimension.h"
#include "sdk/GA.h"
#include "sdk/IpDetector.h"
#include "shop/PurchaseManager.h"

class Component;

// The way to everything outside the game: analytics, adverts, purchases.
class QuillvanePlugin {
public:
    QuillvanePlugin() = delete;

    static inline bool DevelopMode = false;
    static inline class GA GA;
    static inline FireBaseDimension Firebase;
    static inline class AF AF;
    static inline AdsAdapter Ads;
    static inline IpDetector Ip;
    static inline PurchaseManager purchase;

    static void Prepare(); // once, before the settings are loaded
    static void Update(); // every frame
    static void Shutdown(); // at the end of a program or test
    static void SetHost(Component* host) { } // which keeps its routines running

    // Where a market event goes.
    enum AnalyticsPlatform { PlatformFirebase = 4, PlatformAdjust = 8, PlatformAF = 16 };
    static void LogMarketEvent(std::string_view name, int platforms);
};
