// Which version of each bundle the game has: what is packed with it, and what was downloaded since.
#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/GameDebug.h"
#include "framework/bundles/BundleCache.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleManifest.h"
#include "framework/bundles/BundleStructure.h"

namespace {
constexpr const char* VersionNumberKey = "LocalBundleVersionNum";
constexpr const char* StructureNumberKey = "LocalBundleStructureVersionNum";
constexpr const char* AgreeKey = "Bundle_AgreeUpgrade";
constexpr const char* PackageKey
    = "PackedContent"; // tells the content that came with the last launch's program

std::string PackedManifestText()
{
    return Files::Read(GameBundleManager::GetBundlePath(BundleManifest::FileName)).value_or("");
}

// Newer content was made for the game as it was packed before.
void ForgetUpgrades()
{
    BundleData& data = BundleData::Get();
    for (StoredVersions* list : { &data.localVersions, &data.hotUpgrades, &data.forceUpgrades })
        list->DeleteStored();
    Preferences::Delete(VersionNumberKey);
    BundleStructure::SetUpgradedBundleStructure("");
    BundleStructure::Reload();
    GameBundleManager::SetAgreeUpgrade(false);
}

void ReadPackedVersions(const std::string& manifestText)
{
    StoredVersions& versions = BundleData::Get().localVersions;
    versions.values.clear();
    BundleManifest manifest;
    if (std::string error; !ParseRecord(manifestText, manifest, &error)) {
        Log::Error("下载Manifest错误： {}", error);
        return;
    }
    for (const BundleStructure::Bundle& bundle : BundleStructure::Instance().Bunldes) {
        const BundleManifest::Bundle* packed = manifest.Find(bundle.name);
        if (!packed)
            continue; // of newer content, which brings its version along
        versions.Put({ bundle.name, packed->hash, "", packed->dependencies });
        BundleCache::ClearOtherCache(bundle.name, packed->hash);
    }
    versions.Store();
}

// A download that is not the version in use is older than what the game now comes with.
void DropOldDownloads()
{
    BundleData& data = BundleData::Get();
    bool hasChanged = false;
    for (const BundleVersionItem& local : data.localVersions.values) {
        const BundleVersionItem* downloaded = data.cacheVersions.Find(local.bundle);
        if (!downloaded || downloaded->hash128 == local.hash128)
            continue;
        hasChanged = data.cacheVersions.Remove(local.bundle);
        BundleCache::ClearOtherCache(local.bundle, local.hash128);
    }
    if (hasChanged)
        data.cacheVersions.Store();
}
}

Routine GameBundleManager::Init(
    RemoteServerType serverType, std::string cdnUrl, std::vector<std::string> backupUrls)
{
    BundleData& data = BundleData::Get();
    data.serverType = serverType;
    data.serverUrl = std::move(cdnUrl);
    data.backupUrls = std::move(backupUrls);
    data.areServersKnown = true;
    GameDebug::Log("GameBundleManager", "best url:" + data.serverUrl);
    for (const std::string& url : data.backupUrls)
        GameDebug::Log("GameBundleManager", "backup url:" + url);

    const std::string manifest = PackedManifestText();
    const std::string package
        = std::to_string(BundleData::BuildNumber()) + " " + BundleManifest::HashOf(manifest);
    if (Preferences::GetString(PackageKey) != package) {
        ForgetUpgrades();
        Preferences::SetString(PackageKey, package);
    } else if (BundleStructure::NeedClearLocalBundleVersion()) {
        data.localVersions.DeleteStored();
        BundleStructure::Reload();
        BundleStructure::SetNeedClearLocalBundleVersion(false);
    }

    data.hotUpgrades.Load();
    data.forceUpgrades.Load();
    data.localVersions.Load();
    if (data.localVersions.values.empty())
        ReadPackedVersions(manifest);
    data.cacheVersions.Load();
    DropOldDownloads();
    co_return;
}

int GameBundleManager::LocalBundleVersionNum()
{
    return Preferences::GetInt(VersionNumberKey);
}
void GameBundleManager::SetLocalBundleVersionNum(int number)
{
    Preferences::SetInt(VersionNumberKey, number);
}
int GameBundleManager::LocalBundleStructureVersionNum()
{
    return Preferences::GetInt(StructureNumberKey);
}
void GameBundleManager::SetLocalBundleStructureVersionNum(int number)
{
    Preferences::SetInt(StructureNumberKey, number);
}
bool GameBundleManager::AgreeUpgrade()
{
    return Preferences::GetInt(AgreeKey) == 1;
}
void GameBundleManager::SetAgreeUpgrade(bool agrees)
{
    Preferences::SetInt(AgreeKey, agrees ? 1 : 0);
}

void GameBundleManager::ClearCache()
{
    ForgetUpgrades();
    BundleData::Get().cacheVersions.DeleteStored();
    BundleCache::ClearAll();
}

void GameBundleManager::RemoveCache(const std::string& bundleName)
{
    StoredVersions& versions = BundleData::Get().cacheVersions;
    const BundleVersionItem* item = versions.Find(bundleName);
    if (!item)
        return;
    BundleCache::ClearOtherCache(bundleName, item->hash128);
    versions.Remove(bundleName);
    versions.Store();
}

std::string GameBundleManager::GetBundlePath(std::string_view packageName)
{
    return Application::ContentFolder() + "/bundles/" + std::string(packageName);
}

std::string GameBundleManager::GetBundleUrl(std::string_view bundleName)
{
    const BundleVersionItem* item = BundleData::Get().cacheVersions.Find(bundleName);
    return item ? item->url : std::string();
}
