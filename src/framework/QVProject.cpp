#include "framework/QVProject.h"

#include "engine/core/JsonRecords.h"
#include "framework/CountrySettingData.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"

#include <algorithm>

namespace {
using Continent = QVProject::Continent;

std::string_view ContinentOf(std::string_view countryCode)
{
    if (!CountrySettingData::Instance)
        CountrySettingData::Instance = QVSetting::RuntimeLoad<CountrySettingData>();
    for (const auto& country : CountrySettingData::Instance->countrys)
        if (country.country_code == countryCode)
            return country.continent_code;
    return {};
}

// Africa and Oceania have no servers of their own; everybody else without one uses Europe's.
Continent ServerContinent(std::string_view continentCode)
{
    if (continentCode == "AF" || continentCode == "OC")
        return Continent::AS;
    for (Continent continent : { Continent::NA, Continent::SA, Continent::AS })
        if (EnumName(continent) == continentCode)
            return continent;
    return Continent::EU;
}
}

QVProject::CDNResult QVProject::GetBestCDN(std::string_view countryCode) const
{
    const auto option = std::find_if(bundleCdnServers.begin(), bundleCdnServers.end(),
        [](const BundleUrlOption& one) { return one.platform == BuildPlatform::Android; });
    if (option == bundleCdnServers.end() || option->bundleUrls.empty())
        return {}; // no servers: the game runs on what comes with it

    const std::vector<BundleUrl>& servers = option->bundleUrls;
    auto find = [&servers](Continent continent) {
        return std::find_if(servers.begin(), servers.end(),
            [=](const BundleUrl& server) { return server.code == continent; });
    };
    auto best = find(ServerContinent(ContinentOf(countryCode)));
    if (best == servers.end())
        best = find(Continent::EU);
    if (best == servers.end())
        best = servers.begin();

    CDNResult result { best->url, {} };
    GameDebug::Log("QVProject", "CountryCode:{}  CDN:{}", countryCode, best->url);
    for (const BundleUrl& server : servers)
        if (server.url != best->url)
            result.backupCdnUrls.push_back(server.url);
    return result;
}
