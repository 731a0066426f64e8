#pragma once

#include "engine/core/Action.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class BundleOperation;

// One load or download of a bundle. It is set up in a chain and then started:
//     GameBundleManager::LoadBundle("room/room1", true).SetGroup("Room").OnComplete(showRoom).Start();
// There may be nothing to do; the request then calls nothing back.
class BundleRequest final : public std::enable_shared_from_this<BundleRequest> {
public:
    enum class State {
        CacheLoad, // loads a version that was downloaded before
        HotUpgrade, // downloads a newer version for the next load
        Local, // loads the version that comes with the game
        RemoteLoad, // downloads and loads
        ForceUpgrade, // downloads a version that the game waits for
        Download
    }; // downloads for later
    using Listener = Callback<const BundleRequest&>;

    BundleRequest(std::string bundleName, std::string url, std::string hash, State state, bool autoLoadAtlas);
    ~BundleRequest();

    BundleRequest& OnCondition(
        std::function<bool()> newCondition); // asked at the start; false drops the request
    BundleRequest& OnStart(Listener callback);
    BundleRequest& OnProgressChange(Listener callback);
    BundleRequest& OnComplete(Listener callback); // only when it succeeds, by whatever retries and servers
    BundleRequest& SetTag(std::string newTag);
    BundleRequest& SetGroup(std::string newGroup);
    void Start();

    const std::string& GetBundleName() const { return bundleName; }
    const std::string& GetUrl() const { return url; }
    const std::string& GetTag() const { return tag; }
    const std::string& GetGroup() const { return group; }
    State GetState() const { return state; }
    float GetProgress() const { return progress; } // 0 to 1
    std::uint64_t GetSize() const { return size; } // 0 when the catalogue doesn't know it
    std::uint64_t GetDownloadedSize() const { return downloadedSize; }
    bool IsComplete() const { return phase == Phase::Reported; }
    bool IsDownloading() const { return isDownloading; }

private:
    friend class GameBundleManager;
    enum class Phase {
        Made,
        Started,
        Sent,
        Ended, // its outcome is known
        Reported
    };

    bool UsesDownloadQueue() const { return state == State::HotUpgrade || state == State::Download; }
    void Send();
    void Step();
    void UpdateProgress();
    void TakeResult();
    void Report();
    void Retry();
    void ReplaceMissing();
    void Fail();
    BundleRequest& StartAgain(std::string newUrl);

    std::string bundleName, url, hash, tag, group;
    State state;
    bool autoLoadAtlas;
    Phase phase = Phase::Made;
    std::unique_ptr<BundleOperation> operation;
    std::function<bool()> condition;
    Listener startCallback, progressCallback, completeCallback;
    float progress = 0;
    std::uint64_t size = 0, downloadedSize = 0;
    bool isDownloading = false;
    bool hasFailed = false;
    bool isMissing = false; // the server does not have it, or what came is no bundle
    int retryCount = 0;
    int replacementCount = 0; // downloads in place of versions that could not be opened
    std::vector<std::string> standbyUrls; // servers not tried yet
};
