#pragma once

#include "engine/core/Action.h"
#include "framework/bundles/BundleVersion.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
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
        Download, // downloads for later
    };
    using Listener = Callback<const BundleRequest&>;

    // A new request in its queue.
    static BundleRequest& Make(const BundleVersionItem& version, State state, bool autoLoadAtlas);
    // What stands for "nothing to do".
    static BundleRequest& Empty();
    ~BundleRequest();

    BundleRequest& OnCondition(
        std::function<bool()> newCondition); // asked at the start; false drops the request
    BundleRequest& OnStart(Listener callback);
    BundleRequest& OnProgressChange(Listener callback);
    BundleRequest& OnComplete(Listener callback); // only when it succeeds, by whatever retries and servers
    BundleRequest& SetTag(std::string newTag);
    BundleRequest& SetGroup(std::string newGroup);
    void Start();

    const std::string& GetBundleName() const { return version.bundle; }
    const std::string& GetUrl() const { return version.url; }
    const std::string& GetTag() const { return tag; }
    const std::string& GetGroup() const { return group; }
    State GetState() const { return state; }
    float GetProgress() const { return progress; } // 0 to 1
    std::uint64_t GetSize() const { return size; } // 0 when the catalogue doesn't know it
    std::uint64_t GetDownloadedSize() const { return downloadedSize; }
    bool IsComplete() const { return phase == Phase::Reported; }
    bool IsUnderWay() const { return phase != Phase::Made && !IsComplete(); }
    bool IsDownloading() const { return isDownloading; }

    // One frame of its work; its queue calls it.
    void Step();
    // Goes on after a failure: again, on another server, or with another source.
    void Retry();
    // Begins anew, after the network was away for long.
    void Resume();
    static bool IsLoad(State state) // somebody waits for the bundle
    {
        return state == State::CacheLoad || state == State::Local || state == State::RemoteLoad;
    }

private:
    enum class Phase {
        Made,
        Started,
        Sent,
        Ended, // its outcome is known
        Reported
    };
    enum class Outcome {
        Success,
        Error,
        NotFound, // the server does not have it
        Unusable, // there is a file, but it is no bundle
        Poor // a bundle that the game can't be played with
    };

    BundleRequest(const BundleVersionItem& newVersion, State newState, bool loadsAtlases);
    void Send();
    void Download();
    void UpdateProgress();
    Outcome TakeResult();
    void Report();

    BundleRequest& MakeAnother(const BundleVersionItem& newVersion, State newState);
    void TryNextServer();
    void ReplaceNotFound();
    void ReplaceUnusable();
    void ReplacePoor();
    bool HasStandIn() const;
    std::string StandInFile() const; // "" when there is none
    static bool CanWaitForServer();
    void PostponeNewer();
    bool TryOwnVersion();
    void Fail(std::string_view reason);

    BundleVersionItem version;
    std::string tag, group;
    State state;
    bool autoLoadAtlas;
    Phase phase = Phase::Made;
    Outcome outcome = Outcome::Success;
    std::unique_ptr<BundleOperation> operation;
    std::function<bool()> condition;
    Listener startCallback, progressCallback, completeCallback;
    float progress = 0;
    std::uint64_t size = 0, downloadedSize = 0;
    bool isDownloading = false;
    int retryCount = 0;
    int replacementCount = 0; // downloads in place of unusable files
    std::vector<std::string> standbyUrls; // servers not tried yet
};
