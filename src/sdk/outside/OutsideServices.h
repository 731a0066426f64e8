#pragma once

#include "sdk/outside/AdMediation.h"
#include "sdk/outside/AppAnalytics.h"
#include "sdk/outside/AppStore.h"
#include "sdk/outside/Attribution.h"
#include "sdk/outside/CrashReporter.h"
#include "sdk/outside/DesignAnalytics.h"
#include "sdk/outside/FileStorage.h"
#include "sdk/outside/GameAnalytics.h"
#include "sdk/outside/PlatformAccount.h"
#include "sdk/outside/RemoteSettings.h"
#include "sdk/outside/SocialNetwork.h"

#include <functional>
#include <memory>

// The services of others that the game works with. All of them answer on the main thread, late or never.
struct OutsideServices {
    std::unique_ptr<AdMediation> ads;
    std::unique_ptr<AppAnalytics> appAnalytics;
    std::unique_ptr<RemoteSettings> remoteSettings;
    std::unique_ptr<DesignAnalytics> designAnalytics;
    std::unique_ptr<InstallAttribution> installAttribution;
    std::unique_ptr<EventAttribution> eventAttribution;
    std::unique_ptr<CrashReporter> crashReporter;
    std::unique_ptr<SocialNetwork> socialNetwork;
    std::unique_ptr<GameAnalytics> gameAnalytics;
    std::unique_ptr<PlatformAccount> google, facebook; // the player's accounts
    std::unique_ptr<FileStorage> files;
    std::unique_ptr<AppStore> store; // null where nothing can be bought

    // What this machine has in their place: adverts of our own, and a file for all reports.
    static OutsideServices Local();
    // Where they come from. A phone's program, or a test, puts its own ones here before the game starts.
    static std::function<OutsideServices()> Make;

    static OutsideServices& Current(); // made when they are first needed
    static void Forget(); // at the end of a program or test
};
