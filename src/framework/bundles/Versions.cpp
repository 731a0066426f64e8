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

#include <algorithm>
#include <iterator>
#include <utility>

namespace {
constexpr const char* VersionNumberKey = "LocalBundleVersionNum";
constexpr const char* StructureNumberKey = "LocalBundleStructureVersionNum";
constexpr const char* AgreeKey = "Bundle_AgreeUpgrade";
// Tells the content that came with the last launch's program.
constexpr const char* PackageKey = "PackedContent";

// A start with newer content is on trial until it got through.
constexpr const char* TrialKey = "ContentOnTrial";
constexpr const char* FailedUpgradeKey = "FailedUpgradeNum"; // the one with which a start did not

std::string PackedManifestText()
{
    return Files::Read(GameBundleManager::GetBundlePath(BundleManifest::FileName)).value_or("");
}

void ForgetCatalogue()
{
    BundleStructure::SetUpgradedBundleStructure("");
    GameBundleManager::SetLocalBundleStructureVersionNum(0);
    BundleStructure::Reload();
}

void ForgetUpgrades()
{
    BundleData& data = BundleData::Get();
    for (StoredVersions* list : { &data.localVersions, &data.hotUpgrades, &data.forceUpgrades })
        list->DeleteStored();
    GameBundleManager::SetLocalBundleVersionNum(0);
    ForgetCatalogue();
    GameBundleManager::SetAgreeUpgrade(false);
}

// Newer content was made for the game as it was packed then.
bool IsNewPackage(const std::string& manifest)
{
    const std::string package
        = std::to_string(BundleData::BuildNumber()) + " " + BundleManifest::HashOf(manifest);
    if (Preferences::GetString(PackageKey) == package)
        return false;
    Preferences::SetString(PackageKey, package);
    Preferences::Delete(FailedUpgradeKey);
    Preferences::Delete(TrialKey);
    return true;
}

// Newer content with which the game does not start is given up. It is fetched once more, as the player may have ended
// that start himself.
void GiveUpNewerContent()
{
    GameDebug::LogError(
        "GameBundleManager", "The last start did not get through. The packed content is used");
    ForgetUpgrades();
    Preferences::Delete(TrialKey);
    const int upgrade = Preferences::GetInt(BundleData::NewestUpgradeKey);
    if (Preferences::GetInt(FailedUpgradeKey) == upgrade)
        GameBundleManager::SetLocalBundleVersionNum(upgrade);
    Preferences::SetInt(FailedUpgradeKey, upgrade);
}

void ReadOwnVersions(const std::string& manifestText)
{
    BundleVersion& versions = BundleData::Get().ownVersions;
    versions.values.clear();
    BundleManifest manifest;
    if (std::string error; !ParseRecord(manifestText, manifest, &error))
        Log::Error("下载Manifest错误： {}", error);
    for (const BundleManifest::Bundle& bundle : manifest.bundles)
        versions.values.push_back({ bundle.name, bundle.hash, "", bundle.dependencies });
    for (const BundleStructure::Bundle& bundle : BundleStructure::Instance().Bunldes)
        if (bundle.local && !versions.Find(bundle.name))
            versions.values.push_back({ bundle.name, "", "", {} }); // its file is there all the same
}

// The game's own versions can always be read again. Only what is newer comes from the preferences.
void FindLocalVersions(bool hasUpgrades)
{
    BundleData& data = BundleData::Get();
    data.localVersions.Load();
    std::vector<BundleVersionItem> stored = std::exchange(data.localVersions.values, data.ownVersions.values);
    if (!hasUpgrades)
        return;
    std::ranges::copy(data.cacheVersions.values, std::back_inserter(stored));
    for (BundleVersionItem& version : stored)
        if (!version.url.empty() && !data.IsInUse(version) && Files::IsSafeName(version.bundle)
            && BundleManifest::IsHash(version.hash128))
            data.localVersions.Put(std::move(version));
}

// Whatever is neither in use nor wanted was replaced.
void DropOldDownloads()
{
    BundleData& data = BundleData::Get();
    if (std::erase_if(data.cacheVersions.values, [&](const auto& version) { return !data.IsInUse(version); })
        > 0)
        data.cacheVersions.Store();
    std::vector<BundleVersionItem> kept;
    for (const BundleVersion* list : { &data.localVersions, &data.hotUpgrades, &data.forceUpgrades })
        std::ranges::copy(list->values, std::back_inserter(kept));
    BundleCache::ClearAllBut(kept);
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
    const bool isNew = IsNewPackage(manifest);
    const bool hasFailed = Preferences::Has(TrialKey);
    if (isNew)
        ForgetUpgrades();
    else if (hasFailed)
        GiveUpNewerContent();
    else if (!BundleStructure::ParseUpgrade(BundleStructure::UpgradedBundleStructure()))
        ForgetCatalogue();

    data.hotUpgrades.Load();
    data.forceUpgrades.Load();
    data.cacheVersions.Load();
    ReadOwnVersions(manifest);
    FindLocalVersions(!isNew && !hasFailed);
    data.beganWithNewerContent = data.HasNewerContent();
    data.localVersions.Store();
    DropOldDownloads();
    co_return;
}

void GameBundleManager::BeginTrial()
{
    if (BundleData::Get().HasNewerContent())
        Preferences::SetInt(TrialKey, 1);
}

void GameBundleManager::PassTrial()
{
    if (BundleData::Get().beganWithNewerContent) // not what has only come meanwhile
        Preferences::Delete(FailedUpgradeKey);
    EndTrial();
}

void GameBundleManager::EndTrial()
{
    Preferences::Delete(TrialKey);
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
