// Newer content: whether a server has some, and fetching it in the background or before the game starts.
#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/Strings.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "framework/bundles/BundleCache.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleManifest.h"
#include "framework/bundles/BundleStructure.h"

namespace {
constexpr const char* Tag = "GameBundleManager";
constexpr std::int64_t MaxTextSize = 8 << 20;
constexpr float MaxTextSeconds = 60; // for one text, however slowly it comes

std::shared_ptr<HttpRequest> Get(const std::string& url)
{
    auto request = HttpRequest::Make(HttpRequest::Method::Get, url);
    request->SetSizeLimit(MaxTextSize).SetTimeout(BundleData::PatienceSeconds).SetTimeLimit(MaxTextSeconds);
    request->Send();
    return request;
}

bool HasSucceeded(const HttpRequest& request)
{
    return request.GetResult() == HttpRequest::Result::Success;
}

bool IsReachable()
{
    return Device::Network() != Reachability::None;
}

void ReportNetError(const std::string& error)
{
    Log::Error("DetectVersion:{}", error);
    GameBundleManager::OnGetUpgradeResult(GameBundleManager::UpgradeResult::NetError);
}

// Nothing for a server's error page or broken text.
std::optional<BundleUpgradeConfig> ParseConfig(const std::string& text)
{
    const std::string_view trimmed = Strings::Trim(text);
    const char first = trimmed.front(), last = trimmed.back();
    BundleUpgradeConfig config;
    if (!(first == '{' && last == '}') && !(first == '[' && last == ']'))
        Log::Error("Asset bunble server config false! config text:{}", text);
    else if (!ParseRecord(text, config))
        Log::Error("Asset bunble server config error! config text:{}", text);
    else
        return config;
    return std::nullopt;
}

// It takes effect at the next launch, which then finds the same upgrade still due.
Routine FetchStructure(int version)
{
    const auto request = Get(BundleData::Get().UpgradeFolder() + "BundleStructure.json");
    co_await request->Finished();
    if (!HasSucceeded(*request)) {
        ReportNetError(request->Error());
    } else if (!BundleStructure::ParseUpgrade(request->Body())) {
        ReportNetError("BundleStructure.json is no usable catalogue");
    } else {
        GameBundleManager::SetLocalBundleStructureVersionNum(version);
        BundleStructure::SetUpgradedBundleStructure(request->Body());
    }
}

void FillUpgrades(StoredVersions& upgrades, const std::vector<std::string>& names,
    const BundleManifest& manifest, std::string_view message)
{
    BundleData& data = BundleData::Get();
    const std::string folder = data.UpgradeFolder();
    std::erase_if(upgrades.values, [&](const BundleVersionItem& waiting) {
        const BundleManifest::Bundle* bundle = manifest.Find(waiting.bundle);
        return !bundle || bundle->hash != waiting.hash128;
    });
    for (const std::string& name : names) {
        const BundleManifest::Bundle* bundle = manifest.Find(name);
        if (!Files::IsSafeName(name) || !bundle || !BundleManifest::IsHash(bundle->hash)) {
            Log::Error("The content server names a bundle that it does not have: {}", name);
            data.upgradeNumber = 0; // never whole, so that the next launch asks again
            continue;
        }
        const BundleVersionItem version { name, bundle->hash,
            folder + BundleStructure::GetBundlePackageName(name), bundle->dependencies };
        data.upgradeContent.push_back(version);
        if (data.IsInUse(version))
            continue; // from an upgrade that was cut short
        upgrades.Put(version);
        GameDebug::Log(Tag, "<color=yellow>{}{} files!</color>", message, name);
    }
    upgrades.Store();
}

Routine PingServers(std::vector<std::string> servers, Callback<int, HttpRequest::Result, float> onAnswer)
{
    for (std::size_t i = 0; i < servers.size(); ++i) {
        const double start = Clock::RealTime();
        const auto request = Get(servers[i] + "/ping");
        co_await request->Finished();
        onAnswer(static_cast<int>(i), request->GetResult(), static_cast<float>(Clock::RealTime() - start));
    }
}
}

Routine GameBundleManager::DetectVersion()
{
    BundleData& data = BundleData::Get();
    if (!data.areServersKnown)
        co_await WaitUntil { [&data] { return data.areServersKnown; } };
    if (!data.HasServer() || !IsReachable())
        co_return;
    const auto request = Get(data.UpgradeFolder() + "upgrade_config.json");
    co_await request->Finished();
    if (!HasSucceeded(*request)) {
        ReportNetError(request->Error());
        co_return;
    }
    if (Strings::IsBlank(request->Body()))
        co_return;
    const std::optional<BundleUpgradeConfig> config = ParseConfig(request->Body());
    if (!config)
        co_return;

    const int build = BundleData::BuildNumber();
    GameDebug::Log(Tag,
        "App.BuildVersionNum:{} minBuildVersion:{} maxBuildVersion:{} ServerBundleVersion:{} "
        "LocalBundleVersionNum:{}",
        build, config->minVersion, config->maxVersion, config->upgradeVersion, LocalBundleVersionNum());
    if (build < config->minVersion || build > config->maxVersion
        || LocalBundleVersionNum() >= config->upgradeVersion) {
        OnGetUpgradeResult(UpgradeResult::VersionNoMatch);
        StartHotUpgrade(); // what was lost since
    } else if (LocalBundleStructureVersionNum() < config->upgradeBundleStructureVersion) {
        co_await FetchStructure(config->upgradeBundleStructureVersion);
    } else {
        CheckBundleUpgrade(*config);
    }
}

void GameBundleManager::CheckBundleUpgrade(const BundleUpgradeConfig& config)
{
    GameDebug::Log(Tag, "CheckBundleUpgrade");
    StartCompareManifest(BundleData::Get().UpgradeFolder() + std::string(BundleManifest::FileName), config);
}

Routine GameBundleManager::StartCompareManifest(std::string url, BundleUpgradeConfig config)
{
    GameDebug::Log(Tag, "StartCompareManifest");
    const auto request = Get(url);
    co_await request->Finished();
    BundleManifest manifest;
    if (std::string error = request->Error();
        !HasSucceeded(*request) || !ParseRecord(request->Body(), manifest, &error))
        Log::Error("{}:{}", error, url);
    else
        CompareToUpgradeBundle(manifest, config);
}

void GameBundleManager::CompareToUpgradeBundle(
    const BundleManifest& serverManifest, const BundleUpgradeConfig& config)
{
    BundleData& data = BundleData::Get();
    data.upgradeNumber = config.upgradeVersion;
    data.upgradeContent.clear();
    Preferences::SetInt(BundleData::NewestUpgradeKey, config.upgradeVersion);
    FillUpgrades(data.hotUpgrades, config.upgradeBundles, serverManifest, "Need Hot Upgrade ");
    FillUpgrades(data.forceUpgrades, config.forceBundles, serverManifest, "Need Force Upgrade ");
    data.StoreNumberOfWholeUpgrade();
    const bool hasHot = !data.hotUpgrades.values.empty();
    const bool hasForced = !data.forceUpgrades.values.empty();
    if (!hasHot && !hasForced)
        return;
    OnGetUpgradeResult(hasHot && hasForced ? UpgradeResult::ForceAndHotUpgrade
            : hasHot                       ? UpgradeResult::HotUpgrade
                                           : UpgradeResult::ForceUpgrade);
    if (hasHot)
        StartHotUpgrade();
}

bool GameBundleManager::DetectHotUpgradeBundle()
{
    return IsReachable() && !BundleData::Get().hotUpgrades.values.empty();
}

void GameBundleManager::StartHotUpgrade()
{
    if (!DetectHotUpgradeBundle())
        return;
    BundleData& data = BundleData::Get();
    data.isHotUpgrading = true;
    data.TakeOverWholeUpgrades();
    for (const BundleVersionItem& item : std::vector(data.hotUpgrades.values))
        if (!BundleCache::IsCached(item.bundle, item.hash128))
            BundleRequest::Make(item, BundleRequest::State::HotUpgrade, false).Start();
    OnHotUpgradeStart();
}

bool GameBundleManager::DetectForceUpgrade()
{
    return IsReachable() && !BundleData::Get().forceUpgrades.values.empty();
}

void GameBundleManager::StartForceUpgrade(Action onComplete, Callback<const FailedRequests&> onError)
{
    BundleData& data = BundleData::Get();
    data.isForceUpgrading = true;
    data.onForceComplete = std::move(onComplete);
    data.onForceError = std::move(onError);
    if (!DetectForceUpgrade())
        return; // the next update ends it
    data.TakeOverWholeUpgrades();
    for (const BundleVersionItem& item : std::vector(data.forceUpgrades.values))
        ForceDownloadBundle(item.bundle).SetGroup("ForceUpgrade").Start();
    OnForceUpgradeStart();
}

BundleRequest& GameBundleManager::ForceDownloadBundle(const std::string& bundleName)
{
    const BundleData& data = BundleData::Get();
    const BundleVersionItem* item = data.forceUpgrades.Find(bundleName);
    if (!item || BundleData::Has(data.loading, bundleName)
        || BundleCache::IsCached(bundleName, item->hash128))
        return BundleRequest::Empty();
    return BundleRequest::Make(*item, BundleRequest::State::ForceUpgrade, false);
}

bool GameBundleManager::IsForceUpgradeBundle(const std::string& bundle)
{
    const BundleData& data = BundleData::Get();
    const BundleVersionItem* item = data.forceUpgrades.Find(bundle);
    if (!item || !App::Instance() || App::Instance()->Net() == App::NetState::None)
        return false;
    const auto loaded = data.loadedBundles.find(bundle);
    return loaded == data.loadedBundles.end() || loaded->second->GetHash128() != item->hash128;
}

void GameBundleManager::Ping(Callback<int, HttpRequest::Result, float> onComplete)
{
    const BundleData& data = BundleData::Get();
    std::vector<std::string> servers { data.serverUrl };
    servers.insert(servers.end(), data.backupUrls.begin(), data.backupUrls.end());
    PingServers(std::move(servers), std::move(onComplete));
}
