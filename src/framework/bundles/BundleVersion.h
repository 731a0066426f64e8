#pragma once

#include "engine/core/Json.h"

#include <string>
#include <string_view>
#include <vector>

// One version of a bundle.
struct BundleVersionItem {
    std::string bundle; // such as "ui/ui_hud"
    std::string hash128; // see BundleManifest::HashOf
    std::string url; // where it is downloaded from; "" for what comes with the game
    std::vector<std::string> dependencies;
    JSON_FIELDS(BundleVersionItem, bundle, hash128, url, dependencies)
};

// A list of them, at most one for each bundle.
struct BundleVersion {
    std::vector<BundleVersionItem> values;
    JSON_FIELDS(BundleVersion, values)

    const BundleVersionItem* Find(std::string_view bundle) const;
    void Put(BundleVersionItem item); // in place of the bundle's present one
    bool Remove(std::string_view bundle);
};

// What a content server says about its newest content, in "upgrade_config.json".
struct BundleUpgradeConfig {
    int upgradeVersion = 0; // an upgrade is due on devices with a lower number
    int minVersion = 0, maxVersion = 0; // the builds that may take it
    std::vector<std::string> upgradeBundles; // to fetch in the background
    std::vector<std::string> forceBundles; // to fetch before the game starts
    int upgradeBundleStructureVersion = 0; // the catalogue that it needs
    JSON_FIELDS(BundleUpgradeConfig, upgradeVersion, minVersion, maxVersion, upgradeBundles, forceBundles,
        upgradeBundleStructureVersion)
};
