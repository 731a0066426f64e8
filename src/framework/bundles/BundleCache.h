#pragma once

#include "framework/bundles/BundleVersion.h"

#include <string>
#include <vector>

// The bundles that were downloaded: one file for each version of each bundle, in the data folder.
class BundleCache {
public:
    static std::string PathOf(const std::string& bundle, const std::string& hash);
    static bool IsCached(const std::string& bundle, const std::string& hash);
    // Drops every version of a bundle, or every one but this.
    static void ClearBundleCache(const std::string& bundle);
    static void ClearOtherCache(const std::string& bundle, const std::string& hash);
    static void ClearAllBut(const std::vector<BundleVersionItem>& versions);
    static void ClearAll();
};
