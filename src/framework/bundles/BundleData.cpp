#include "framework/bundles/BundleData.h"

#include "engine/core/JsonRecords.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"

#include <algorithm>

void StoredVersions::Load()
{
    values.clear();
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

void BundleData::TakeOverDownload(BundleVersionItem version)
{
    for (StoredVersions* upgrades : { &hotUpgrades, &forceUpgrades }) {
        const BundleVersionItem* upgrade = upgrades->Find(version.bundle);
        if (!upgrade || upgrade->hash128 != version.hash128)
            continue;
        version.dependencies = upgrade->dependencies;
        upgrades->Remove(version.bundle);
        upgrades->Store();
    }
    cacheVersions.Put(version);
    cacheVersions.Store();
    if (const BundleVersionItem* local = localVersions.Find(version.bundle);
        local && local->hash128 == version.hash128)
        return;
    version.url.clear();
    localVersions.Put(std::move(version));
    localVersions.Store();
}
