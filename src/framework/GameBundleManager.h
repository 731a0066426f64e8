#pragma once

#include "engine/core/Action.h"
#include "engine/core/Routine.h"
#include "engine/net/Http.h"
#include "engine/scene/Asset.h"
#include "framework/bundles/BundleRequest.h"
#include "framework/bundles/BundleVersion.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct BundleManifest;

// Brings the game's content: loads bundles, finds assets by name in whichever loaded bundle has them, and
// fetches newer or missing bundles from a content server. What comes with the game needs no server.
class GameBundleManager {
public:
    GameBundleManager() = delete;

    enum class RemoteServerType {
        Local, // none
        Test,
        Release
    };
    enum class UpgradeResult { HotUpgrade, ForceUpgrade, ForceAndHotUpgrade, VersionNoMatch, NetError };
    using FailedRequests = std::vector<std::shared_ptr<BundleRequest>>;

    // --- Start ---
    // Makes the assets of the first screen known, which are there before and beside all bundles.
    static bool OpenStartBundle();
    // Opens one that comes with the game at once, before Init.
    static bool OpenPackedBundle(const std::string& bundleName);
    // All of them: for tools.
    static void OpenPackedBundles();
    static std::vector<std::string> GetPrefabNames(); // of all loaded bundles
    // Reads which versions there are. Wait for its end before any bundle is loaded.
    static Routine Init(RemoteServerType serverType, std::string cdnUrl, std::vector<std::string> backupUrls);
    // Around all loading of a state. When newer content kept a start from getting through, the next one uses
    // what is packed with the game.
    static void BeginTrial();
    static void EndTrial(); // without a result
    static void PassTrial(); // the start has got through
    // One frame of the requests; the application calls it.
    static void Update();
    // Unloads everything and forgets all requests and listeners: at the end of a program or test.
    static void Shutdown();

    // --- Assets, by their file's name without folder and extension, in any case. Null when no loaded bundle
    // has it ---
    template <class T> static T* GetAsset(std::string_view assetName)
    {
        return dynamic_cast<T*>(FindAsset(assetName));
    }
    template <class T> static T* GetAsset(std::string_view bundleName, std::string_view assetName)
    {
        return dynamic_cast<T*>(FindAsset(bundleName, assetName));
    }
    static TextAsset* GetTextAsset(std::string_view name);
    static Template* GetPrefab(std::string_view name);
    static AnimationClip* GetAnimationClip(std::string_view name);
    static Sprite* GetSprite(std::string_view name); // its atlas must have been loaded
    static std::string GetResBundle(std::string_view assetName); // the bundle that has it; "" for none

    // --- Bundles ---
    static BundleRequest& LoadBundle(const std::string& bundleName, bool autoLoadAtlas);
    // Fetches a bundle for later; there is nothing to do for one that is on the device.
    static BundleRequest& DownloadBundle(const std::string& bundleName);
    // Fetches it if need be, and loads it with its pictures unless it is there.
    static void BringBundle(const std::string& bundleName);
    static bool HasLoaded(std::string_view bundle);
    static bool ExistInLocal(const std::string& bundle); // it can be loaded without a download
    static bool IsDownloadingBundle(std::string_view bundle);
    static void UnLoad(const std::string& bundleName);
    static void LoadBundleSpriteAtlas(std::string_view bundle);
    static void LoadBundleSpriteAtlas(std::string_view bundle, std::string_view atlas);
    static void LoadUnloadBundleSpriteAtlas(std::string_view bundle); // those not loaded yet

    // --- Requests under way ---
    static bool IsRemoteLoading();
    static bool IsDownloading();
    static float GetProgress(BundleRequest::State kind); // the mean of one kind; 1 without any
    static std::string DumpInfo(std::string_view firstLine); // for support
    static void LogInnerError(std::string line);
    // A rule says whether it applies and which bundles are worth having early.
    using DownloadRule = std::function<std::pair<bool, std::vector<std::string>>()>;
    static void RegisterPreDownloadRule(DownloadRule rule);
    static void StartPreDownload(const std::string& group);

    // --- Newer content ---
    static Routine DetectVersion(); // asks the server, once a launch
    static void CheckBundleUpgrade(const BundleUpgradeConfig& config);
    static Routine StartCompareManifest(std::string url, BundleUpgradeConfig config);
    static void CompareToUpgradeBundle(
        const BundleManifest& serverManifest, const BundleUpgradeConfig& config);
    static bool DetectHotUpgradeBundle();
    static void StartHotUpgrade();
    static bool DetectForceUpgrade();
    // Exactly one of the two is called, once.
    static void StartForceUpgrade(Action onComplete, Callback<const FailedRequests&> onError);
    static BundleRequest& ForceDownloadBundle(const std::string& bundleName);
    static bool IsForceUpgradeBundle(const std::string& bundle);
    static int LocalBundleVersionNum();
    static void SetLocalBundleVersionNum(int number);
    static int LocalBundleStructureVersionNum();
    static void SetLocalBundleStructureVersionNum(int number);
    static bool AgreeUpgrade();
    static void SetAgreeUpgrade(bool agrees);

    // --- Downloaded files and servers ---
    static void ClearCache();
    static void RemoveCache(const std::string& bundleName);
    static std::string GetBundlePath(std::string_view packageName); // of a file that comes with the game
    static std::string GetBundleUrl(
        std::string_view bundleName); // where it was downloaded from; "" if it was not
    // Asks each server in turn: its index (0 is the best one), the outcome and the seconds that it took.
    static void Ping(Callback<int, HttpRequest::Result, float> onComplete);

    static inline Event<const BundleRequest&> OnBundleComplete;
    static inline Event<const BundleRequest&> OnBundleErrorHappen; // it failed for good
    static inline Event<const FailedRequests&>
        OnErrorHappen; // all of them, once nothing is under way any more
    static inline Event<const BundleRequest&, float>
        OnBundleProgressChange; // with the share of all of its kind
    static inline Event<const BundleRequest&, Action> OnBeforeDownload; // call the action to go on
    static inline Event<UpgradeResult> OnGetUpgradeResult;
    static inline Event<> OnHotUpgradeStart, OnHotUpgradeComplete, OnForceUpgradeStart,
        OnForceUpgradeComplete;

private:
    static Asset* FindAsset(std::string_view assetName);
    static Asset* FindAsset(std::string_view bundleName, std::string_view assetName);
};
