/*
 * Maps asset names to the bundles that hold them. Add enters a bundle's list, Find looks a name
 * up, and Remove has to be called when the bundle goes, because entries point to it.
 */
#include "framework/bundles/AssetIndex.h"

#include "engine/files/BundleFile.h"
#include "framework/GameDebug.h"
#include "framework/bundles/BundleAsset.h"

#include <algorithm>

namespace {
constexpr unsigned char Lower(char c)
{
    // Changes A to Z only: 'A' is 65 and becomes 97. Being unsigned, bytes above 127 do not turn
    // negative when hashed.
    return static_cast<unsigned char>(c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c);
}
}

std::size_t AssetIndex::Hash::operator()(std::string_view name) const
{
    std::uint64_t hash = 14695981039346656037u;
    for (char c : name)
        hash = (hash ^ Lower(c)) * 1099511628211u;
    // Names that Equal accepts must get the same hash, so both go through Lower.
    return hash;
}

bool AssetIndex::Equal::operator()(std::string_view a, std::string_view b) const
{
    return std::equal(
        a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return Lower(x) == Lower(y); });
}

void AssetIndex::Add(BundleAsset& bundle)
{
    for (const BundleFile::Entry& listed : bundle.File().Entries()) {
        // An entry that exists is left untouched by try_emplace.
        const auto [entry, isNew] = entries.try_emplace(listed.Key());
        if (isNew)
            entry->second = { &bundle, listed.path, listed.type == AssetType::Sprite, {} };
        else
            GameDebug::Log("GameBundleManager", "资源: <color='red'>{} </color>名称不唯一,已存在 {}",
                listed.path, entry->second.path);
    }
}

void AssetIndex::Remove(const BundleAsset& bundle)
{
    std::erase_if(entries, [&](const auto& entry) { return entry.second.bundle == &bundle; });
}

void AssetIndex::Forget(const BundleAsset& bundle)
{
    for (auto& [name, entry] : entries)
        if (entry.bundle == &bundle)
            entry.asset = nullptr;
}

AssetIndex::Entry* AssetIndex::Find(std::string_view name)
{
    const auto found = entries.find(name);
    // The pointer holds until the entry is removed; adding others does not move it.
    return found == entries.end() ? nullptr : &found->second;
}
