/*
 * Keeps the records of which bundle version is packed, in use, downloaded or waiting as an
 * upgrade, and builds server addresses from them. A finished download goes through
 * TakeOverDownload, which moves it from the upgrade lists to the cached and local versions and
 * stores each list it changes. When the last bundle of an upgrade is in use, its number becomes
 * the local one.
 */
#include "framework/bundles/BundleData.h"

#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/bundles/BundleCache.h"
#include "framework/bundles/BundleStructure.h"

#include <algorithm>

void StoredVersions::Load()
{
    // Old values go first, so that none outlives a load.
    values.clear();
    // The cast limits the record to the BundleVersion part; the key stays out of it.
    ParseRecord(Preferences::GetString(key), static_cast<BundleVersion&>(*this));
}

void StoredVersions::Store() const
{
    Preferences::SetString(key, RecordText(static_cast<const BundleVersion&>(*this)));
}

void StoredVersions::DeleteStored() const
{
    Preferences::Delete(key);
}

BundleData& BundleData::Get()
{
    // Its assets may be in use until the very end of the program.
    static BundleData& data = *new BundleData;
    return data;
}

int BundleData::BuildNumber()
{
    // Without an App, release addresses use build 1.
    return App::Instance() ? App::Instance()->BuildVersionNum() : 1;
}

bool BundleData::HasServer() const
{
    return serverType != GameBundleManager::RemoteServerType::Local && !serverUrl.empty();
}

std::string BundleData::ReleaseFolder() const
{
    const bool isTest = serverType == GameBundleManager::RemoteServerType::Test;
    return serverUrl + (isTest ? "/test/android/" : "/release/android/") + std::to_string(BuildNumber())
        + "/";
}

std::string BundleData::UpgradeFolder() const
{
    const bool isTest = serverType == GameBundleManager::RemoteServerType::Test;
    return serverUrl + (isTest ? "/upgradetest/android/" : "/upgrade/android/");
}

// "http://server/cdn/release/android/7/ui/ui_hud" lies at "/release/android/7/ui/ui_hud" on each server.
std::string BundleData::PathOnServer(const std::string& url)
{
    const std::size_t platform = url.rfind("/android/");
    // In the example the search goes back from "/android/" to the slash before "release", and the
    // rest is kept. If "/android/" is missing, or stands at the very start with nothing before it,
    // the address is returned whole.
    return platform == url.npos || platform == 0 ? url : url.substr(url.rfind('/', platform - 1));
}

std::string BundleData::AddressOf(const BundleVersionItem& version) const
{
    // A version's own address gives only the path; the server is the one chosen now.
    return version.url.empty() ? ReleaseFolder() + BundleStructure::GetBundlePackageName(version.bundle)
                               : serverUrl + PathOnServer(version.url);
}

// True only if the catalogue marks the bundle as local and the hash is that of the app's own copy;
// an upgraded version is not packed.
bool BundleData::IsPacked(const BundleVersionItem& version) const
{
    const BundleStructure::Bundle* entry = BundleStructure::Instance().Find(version.bundle);
    const BundleVersionItem* own = ownVersions.Find(version.bundle);
    return entry && entry->local && own && own->hash128 == version.hash128;
}

bool BundleData::IsInUse(const BundleVersionItem& version) const
{
    const BundleVersionItem* local = localVersions.Find(version.bundle);
    return local && local->hash128 == version.hash128;
}

bool BundleData::HasNewerContent() const
{
    return !BundleStructure::UpgradedBundleStructure().empty()
        || std::ranges::any_of(localVersions.values, [this](const auto& version) {
               const BundleVersionItem* own = ownVersions.Find(version.bundle);
               // A bundle that the app did not bring along counts as newer too.
               return !own || own->hash128 != version.hash128;
           });
}

float BundleData::WaitLeft()
{
    // The first call starts the wait; 0 means it has not begun. Once the time is over the result
    // is negative.
    if (waitEnd == 0)
        waitEnd = Clock::RealTime() + LongestWait;
    return static_cast<float>(waitEnd - Clock::RealTime());
}

void BundleData::TakeOverDownload(BundleVersionItem version)
{
    for (StoredVersions* upgrades : { &hotUpgrades, &forceUpgrades }) {
        const BundleVersionItem* upgrade = upgrades->Find(version.bundle);
        // An upgrade with a different hash keeps waiting, as this download does not fulfil it.
        if (!upgrade || upgrade->hash128 != version.hash128)
            continue;
        // Copied before Remove, which takes away the entry that upgrade points to.
        version.dependencies = upgrade->dependencies;
        upgrades->Remove(version.bundle);
        upgrades->Store();
    }
    cacheVersions.Put(version);
    cacheVersions.Store();
    if (!IsInUse(version)) {
        localVersions.Put(std::move(version));
        localVersions.Store();
    }
    StoreNumberOfWholeUpgrade();
}

void BundleData::TakeOverWholeUpgrades()
{
    for (const StoredVersions* upgrades : { &hotUpgrades, &forceUpgrades }) {
        // A copy, because TakeOverDownload removes items from the very list being walked.
        const std::vector<BundleVersionItem> items = upgrades->values;
        // All or nothing: if one of three files is missing from the cache, the other two wait as
        // well.
        if (std::ranges::all_of(
                items, [](const auto& item) { return BundleCache::IsCached(item.bundle, item.hash128); }))
            std::ranges::for_each(items, [this](const auto& item) { TakeOverDownload(item); });
    }
}

void BundleData::Postpone(const BundleVersionItem& version)
{
    // Goes back to the app's own copy and leaves the new version for a later hot upgrade. The
    // bundle must have an entry in ownVersions, as the result of Find is dereferenced.
    localVersions.Put(*ownVersions.Find(version.bundle));
    localVersions.Store();
    hotUpgrades.Put(version);
    hotUpgrades.Store();
}

void BundleData::StoreNumberOfWholeUpgrade()
{
    // 0 means that no number is pending. With two of three bundles in use the number waits; the
    // call after the third one stores it.
    if (upgradeNumber == 0
        || !std::ranges::all_of(upgradeContent, [this](const auto& version) { return IsInUse(version); }))
        return;
    GameBundleManager::SetLocalBundleVersionNum(upgradeNumber);
    // Reset, so that the number is stored once.
    upgradeNumber = 0;
}
