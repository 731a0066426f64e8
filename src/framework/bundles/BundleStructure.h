#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// The catalogue: which bundles exist, which come with the game, and what their files are called.
// What is packed with the game lies in the content folder as
//     resources/BundleStructure.json   this catalogue, beside the other texts that are needed before any bundle
//     bundles/Android                  the manifest, see BundleManifest
//     bundles/ui/ui_hud                each bundle, by its package name
struct BundleStructure {
    // A sprite atlas in the bundle.
    struct ImageAtlas {
        std::string name; // with "_low" at its end, the small form of another one
        JSON_FIELDS(ImageAtlas, name)
    };
    struct Bundle {
        std::string name; // such as "ui/ui_hud"
        std::uint64_t fileSize = 0;
        std::vector<ImageAtlas> atlas;
        bool local = false; // packed with the game
        JSON_FIELDS(Bundle, name, fileSize, atlas, local)
    };

    int Version = 0;
    std::string packagePrefix, packageSuffix; // how bundle names become file names
    std::vector<Bundle> Bunldes;
    JSON_FIELDS(BundleStructure, Version, packagePrefix, packageSuffix, Bunldes)

    const Bundle* Find(std::string_view bundleName) const;
    // "ui/ui_hud" becomes "ui/<prefix>_ui_hud<suffix>".
    std::string PackageName(const std::string& bundleName) const;
    // Whether it lists bundles, all under names that are safe as paths.
    bool IsUsable() const;

    // The catalogue in use: a newer one that a content server gave, or the packed one. Throws when there is
    // none.
    static const BundleStructure& Instance();
    static std::string GetBundlePackageName(const std::string& bundleName)
    {
        return Instance().PackageName(bundleName);
    }
    // Reads it anew at the next use.
    static void Reload();

    // What a content server gave; "" for nothing. It takes effect at the next launch.
    static std::string UpgradedBundleStructure();
    static void SetUpgradedBundleStructure(const std::string& text);
    // Nothing for a text that is no catalogue of newer content for this build.
    static std::optional<BundleStructure> ParseUpgrade(const std::string& text);
};
