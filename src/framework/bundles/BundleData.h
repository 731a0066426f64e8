#pragma once

#include "framework/GameBundleManager.h"
#include "framework/bundles/AssetIndex.h"
#include "framework/bundles/BundleAsset.h"

#include <map>

// A list of versions that is also kept in the preferences.
class StoredVersions : public BundleVersion {
public:
    explicit StoredVersions(const char* preference)
        : key(preference)
    {
    }
    void Load();
    void Store() const;
    void DeleteStored() const;

private:
    const char* key;
};

// What the content manager's files share: everything it remembers.
struct BundleData {
    using Requests = std::vector<std::shared_ptr<BundleRequest>>;

    // --- Servers ---
    GameBundleManager::RemoteServerType serverType = GameBundleManager::RemoteServerType::Local;
    std::string serverUrl;
    std::vector<std::string> backupUrls;
    bool areServersKnown = false; // the network check may be faster than who looks for the nearest server

    // --- Versions. Each keeps the address from which just that version comes ---
    BundleVersion ownVersions; // what this build was made with, packed or on the content server
    StoredVersions localVersions { "LocalBundleVersions" }; // what the game has: its own, or a newer one
    StoredVersions cacheVersions { "ServerBundleVersions" }; // what has been downloaded
    StoredVersions hotUpgrades { "UpgradeBundleVersions" }; // what is still to be downloaded
    StoredVersions forceUpgrades { "ForceBundleVersions" };
    bool beganWithNewerContent = false; // this launch

    // --- Loaded bundles ---
    std::map<std::string, std::unique_ptr<BundleAsset>, std::less<>> loadedBundles;
    AssetIndex index;
    void Register(const BundleVersionItem& version, std::unique_ptr<BundleFile> file, bool loadsAtlases);

    // --- Requests ---
    Requests loading, downloading;
    Requests toRetry; // failed in this frame
    Requests failed; // for good, and not reported yet
    Requests interrupted; // loads that go on when the network is back
    double nextAttempt = 0;
    std::vector<std::string> errorLines;
    std::vector<GameBundleManager::DownloadRule> downloadRules;

    static bool Has(const Requests& queue, std::string_view bundle);
    Requests& QueueOf(BundleRequest::State state);
    // Whether nothing is under way in a queue.
    static bool IsIdle(const Requests& queue);
    // Takes every request for a bundle out of the queue of that kind.
    void DropRequests(const std::string& bundle, BundleRequest::State state);
    // It failed, but whoever asked goes on waiting.
    void Interrupt(std::shared_ptr<BundleRequest> load);
    void ResumeInterrupted();
    // How much of everything of a kind has come, from 0 to 1.
    float SharedProgress(BundleRequest::State state);

    // --- Upgrades under way ---
    // The newest one. Its number counts as this device's once everything of it is there.
    static constexpr const char* NewestUpgradeKey = "NewestUpgradeNum";
    int upgradeNumber = 0;
    std::vector<BundleVersionItem> upgradeContent;
    bool isHotUpgrading = false;
    bool isForceUpgrading = false;
    Action onForceComplete;
    Callback<const GameBundleManager::FailedRequests&> onForceError;

    static constexpr float PatienceSeconds = 10; // with a server that sends nothing
    // So long the player waits altogether for newer content that the game can do without.
    static constexpr float LongestWait = 20;
    double waitEnd = 0; // it begins with the first thing to wait for
    float WaitLeft();

    static BundleData& Get();
    static int BuildNumber();
    bool HasServer() const;
    std::string ReleaseFolder() const; // on the content server, for this build
    std::string UpgradeFolder() const;

    static std::string PathOnServer(const std::string& url);
    std::string AddressOf(const BundleVersionItem& version) const;
    bool IsPacked(const BundleVersionItem& version) const;
    bool IsInUse(const BundleVersionItem& version) const;
    bool HasNewerContent() const;

    // A downloaded version counts from now on; the next load takes it.
    void TakeOverDownload(BundleVersionItem version);
    // The bundles of an upgrade do so together: items without their pictures would be white boxes.
    void TakeOverWholeUpgrades();
    // The build's own version counts again, until this newer one has been downloaded for a later load.
    void Postpone(const BundleVersionItem& version);
    void StoreNumberOfWholeUpgrade();
};
