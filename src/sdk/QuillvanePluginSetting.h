#pragma once

#include "framework/QVSetting.h"

#include <string>

// The game's ids and keys at outside services, and what the store and the law want to know of it.
struct QuillvanePluginSetting {
    QuillvanePluginSetting() = delete;

    struct AndroidSetting : PackagedSetting {
        static inline LoadedSetting<AndroidSetting> Instance;

        std::string AppsFlyerKey, AdjustToken; // for advertisers
        std::string GA_AppId, GA_AppSecret; // design analytics
        std::string BuglyId; // reports of crashes
        std::string gameVersion = "1.0.0";
        std::string PackageName = "com.test.game";
        std::string FacebookId, FacebookToken, AdmobId, GooglePlayGamesId;
        std::string AppLovinKey, adUnitInsertId, adUnitVideoId; // adverts
        std::string PrivacyPolicyUrl, UserServiceUrl;

        JSON_FIELDS_DERIVED(AndroidSetting, PackagedSetting, AppsFlyerKey, AdjustToken, GA_AppId,
            GA_AppSecret, BuglyId, gameVersion, PackageName, FacebookId, FacebookToken, AdmobId,
            GooglePlayGamesId, AppLovinKey, adUnitInsertId, adUnitVideoId, PrivacyPolicyUrl, UserServiceUrl)
    };

    static void Load();
    static const AndroidSetting& Android() { return *AndroidSetting::Instance; }
    static std::string GetPackageName() { return Android().PackageName; }
    static std::string GetUserServiceUrl() { return Android().UserServiceUrl; }
    static std::string GetPrivacyPolicyUrl() { return Android().PrivacyPolicyUrl; }
};
