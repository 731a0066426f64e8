#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <string>
#include <vector>

// One edition of the game: its number, its cloud application and its content servers.
struct QVProject {
    enum class BuildPlatform { Android, IOS, WebGL };
    enum class Continent { None, NA, SA, EU, AS };

    struct BundleUrl {
        Continent code = Continent::None;
        std::string url;
        JSON_FIELDS(BundleUrl, code, url)
    };
    struct BundleUrlOption {
        BuildPlatform platform = BuildPlatform::Android;
        std::vector<BundleUrl> bundleUrls;
        JSON_FIELDS(BundleUrlOption, platform, bundleUrls)
    };
    struct CDNResult {
        std::string bestCdnUrl;
        std::vector<std::string> backupCdnUrls;
    };

    std::int64_t code = 0;
    std::string name;
    std::string resDir, bundleDir, excelDataDir, excelToCodeDir, excelToJsonDir; // of the authoring tools
    std::string logicServerUrl, logicServerGPId, logicServerIOSAppId, logicServerWebGLAppId;
    std::vector<BundleUrl> bundleServers;
    std::vector<BundleUrlOption> bundleCdnServers;
    std::string rateUs_Url, rateUsIOS_Url; // the game's page in the store
    std::string supportMail; // where players write to
    std::string serviceUrl; // tells the player's country and remote settings; "" when there is no such server

    virtual ~QVProject() = default;
    std::int64_t Code() const { return code; }
    const std::string& GetName() const { return name; }
    const std::string& GetServerAppId() const { return logicServerGPId; }

    // The content server nearest to a country, and the others to fall back on.
    CDNResult GetBestCDN(std::string_view countryCode) const;

    bool operator==(const QVProject& other) const { return code == other.code; }

    JSON_FIELDS(QVProject, code, name, resDir, bundleDir, excelDataDir, excelToCodeDir, excelToJsonDir,
        logicServerUrl, logicServerGPId, logicServerIOSAppId, logicServerWebGLAppId, bundleServers,
        bundleCdnServers, rateUs_Url, rateUsIOS_Url, supportMail, serviceUrl)
};
