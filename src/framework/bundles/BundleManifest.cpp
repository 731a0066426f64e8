#include "framework/bundles/BundleManifest.h"

#include <algorithm>
#include <fmt/format.h>
#include <openssl/evp.h>

const BundleManifest::Bundle* BundleManifest::Find(std::string_view bundleName) const
{
    const auto found = std::find_if(
        bundles.begin(), bundles.end(), [&](const Bundle& bundle) { return bundle.name == bundleName; });
    return found == bundles.end() ? nullptr : &*found;
}

std::string BundleManifest::HashOf(std::string_view bytes)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_sha256(), nullptr);
    std::string digits;
    for (std::size_t i = 0; i < HashLength / 2; ++i)
        digits += fmt::format("{:02x}", digest[i]);
    return digits;
}

bool BundleManifest::IsHash(std::string_view text)
{
    return text.size() == HashLength && text.find_first_not_of("0123456789abcdef") == text.npos;
}
