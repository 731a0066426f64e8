#pragma once

#include "engine/files/BundleFile.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// How a bundle file begins. The packed list of its assets follows, then their parts.
struct BundleHeader {
    static constexpr std::array<char, 8> Signature { 'M', 'E', 'R', 'G', 'E', 'B', 'N', '2' };
    std::array<char, 8> signature = Signature;
    std::uint64_t listSize = 0;
};

// The list after it. The name makes different bundles differ even when their assets are equal.
struct BundleList {
    std::string name;
    std::vector<BundleFile::Entry> assets;
    JSON_FIELDS(BundleList, name, assets)
};
