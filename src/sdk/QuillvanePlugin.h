#pragma once

#include "engine/core/Routine.h"
#include "sdk/AF.h"
#include "sdk/FireBaseDimension.h"
#include "sdk/GA.h"
#include "sdk/IpDetector.h"
#include "sdk/QVAdjust.h"
#include "sdk/ads/ApplovinAdapter.h"

#include <functional>

class Component;
class PurchaseManager;

// The way to everything outside the game: analytics, adverts, purchases. It prepares itself at once; the
// services start when the one for adverts is ready, and nothing waits for them.
class QuillvanePlugin {
public:
    QuillvanePlugin() = delete;

    static inline bool DevelopMode = false;
    static inline class GA GA;
    static inline FireBaseDimension Firebase;
    static inline class AF AF;
    static inline QVAdjust Adjust;
    static inline ApplovinAdapter Ads;
    static inline IpDetector Ip;
    static PurchaseManager purchase;

    static void Prepare(); // once, before the settings are loaded
    static void InitPlugins(); // when adverts are ready
    static void Update(); // every frame
    static void Shutdown(); // at the end of a program or test

    // Routines that start with the next update. They end with their host.
    static void SetHost(Component* host);
    static void StartCoroutineWork(std::function<Routine()> work);

    // --- The player's installation, as of this launch ---
    static inline Ticks RegisterTime = 0; // local time of the first launch
    static inline int PlayMinutes = 0; // since then
    static inline int LT = 1; // the day of his life here, 1 to 720
    static inline int LastLoginDay = 0; // day of the year
    static inline int LoginSpace = 0; // days since the launch before; 0 on the same day
    static inline int ABUser = 0; // 0 or 1, by chance
    static inline bool UMP_ConsentResult = true; // he allows analytics and adverts to use his data
    // True once a day for each flag. From midnight to the next launch it is false.
    static bool StartPerDayLogic(std::string_view flag);

    // The stage that the player is at, for adverts.
    static int GetLevel();
    static void SetLevel(int level);

    // --- Events for advertisers, without parameters ---
    enum AnalyticsPlatform { PlatformFirebase = 4, PlatformAdjust = 8, PlatformAF = 16 };
    static void LogMarketEvent(std::string_view name, int platforms);

    // --- The advert that brought the player here ---
    struct InstallData {
        std::string mediaSource, campaign, campaignId, status;
    };
    static inline Event<const InstallData&> OnLoadAFInstallData;
    static void OnInstallData(const std::string& json); // from the service

private:
    // --- In quillvane_plugin/Days.cpp ---
    static void CountDays();

    static void LoadSettings();
    static void PrepareAds();
    static void StartSocialNetwork();
    static void StartStore();
    static void RunRoutines();
};
