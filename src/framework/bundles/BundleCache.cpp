/*
 * Works out where downloaded bundles lie on disk and deletes those no longer needed. A file's path
 * is the root, a folder for the bundle and the hash as file name, so several versions can lie side
 * by side. No list is kept: what exists is read from the folders each time.
 */
#include "framework/bundles/BundleCache.h"

#include "engine/Engine.h"
#include "engine/files/Files.h"

#include <algorithm>
#include <set>

namespace {
std::string Root()
{
    return Application::DataFolder() + "/bundles";
}

// One folder for each bundle, by its whole name: "room/room1" and "dialogroom/room1" are two.
std::string FolderOf(std::string bundle)
{
    // "room/room1" becomes "room+room1", a single folder level, which ClearAllBut relies on when
    // it lists the root.
    std::replace(bundle.begin(), bundle.end(), '/', '+');
    return Root() + "/" + bundle;
}
}

std::string BundleCache::PathOf(const std::string& bundle, const std::string& hash)
{
    return FolderOf(bundle) + "/" + hash;
}

bool BundleCache::IsCached(const std::string& bundle, const std::string& hash)
{
    // With an empty hash the path would lead to the bundle's folder, which may well exist.
    return !hash.empty() && Files::Exists(PathOf(bundle, hash));
}

void BundleCache::ClearBundleCache(const std::string& bundle)
{
    Files::Remove(FolderOf(bundle));
}

void BundleCache::ClearOtherCache(const std::string& bundle, const std::string& hash)
{
    for (const std::string& version : Files::List(FolderOf(bundle)))
        if (version != hash)
            Files::Remove(PathOf(bundle, version));
}

void BundleCache::ClearAllBut(const std::vector<BundleVersionItem>& versions)
{
    std::set<std::string> kept;
    // Paths are compared, not names: a listed folder already has its '+', so both sides are
    // spelled alike.
    for (const BundleVersionItem& version : versions)
        kept.insert(PathOf(version.bundle, version.hash128));
    for (const std::string& bundle : Files::List(Root())) {
        const std::string folder = Root() + "/" + bundle;
        for (const std::string& version : Files::List(folder))
            if (!kept.contains(folder + "/" + version))
                Files::Remove(folder + "/" + version);
        // Also clears away folders that were empty before.
        if (Files::List(folder).empty())
            Files::Remove(folder);
    }
}

void BundleCache::ClearAll()
{
    Files::Remove(Root());
}
