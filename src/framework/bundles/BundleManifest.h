#pragma once

#include "engine/core/Json.h"

#include <string>
#include <string_view>
#include <vector>

// Says for each bundle which version belongs to a set of content. It is the file "Android" beside the
// bundles, packed with the game as well as on a content server, as JSON.
struct BundleManifest {
    struct Bundle {
        std::string name;
        std::string hash; // HashOf the file: what is downloaded is checked against it
        std::vector<std::string> dependencies; // bundles whose assets this one uses
        JSON_FIELDS(Bundle, name, hash, dependencies)
    };
    std::vector<Bundle> bundles;
    JSON_FIELDS(BundleManifest, bundles)

    const Bundle* Find(std::string_view bundleName) const;

    static constexpr std::string_view FileName = "Android";
    // 128 bits of the bytes' SHA-256 digest, as 32 lower-case hexadecimal digits.
    static std::string HashOf(std::string_view bytes);
    static constexpr std::size_t HashLength = 32;
    static bool IsHash(std::string_view text);
};
