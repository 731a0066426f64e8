#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// How a bundle file begins. The packed list of its assets follows, then their parts.
struct BundleHeader {
    static constexpr std::array<char, 8> Signature { 'M', 'E', 'R', 'G', 'E', 'B', 'N', '1' };
    std::array<char, 8> signature = Signature;
    std::uint64_t listSize = 0;
};

namespace BundleNames {
std::string ToLower(std::string_view text);
}
