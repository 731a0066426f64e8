#include "framework/bundles/BundleRequest.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/device/Device.h"
#include "engine/files/BundleFile.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/GameDebug.h"
#include "framework/bundles/BundleAsset.h"
#include "framework/bundles/BundleCache.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleOperation.h"
#include "framework/bundles/BundleStructure.h"
#include "framework/tools/EnumName.h"

namespace {
constexpr const char* Tag = "GameBundleManager";
constexpr int MaxRetries = 3; // on one server
constexpr int MaxReplacements = 3;

void ForgetDownload(const std::string& bundle)
{
    StoredVersions& downloaded = BundleData::Get().cacheVersions;
    BundleCache::ClearBundleCache(bundle);
    downloaded.Remove(bundle);
    downloaded.Store();
}
}

BundleRequest::BundleRequest(const BundleVersionItem& newVersion, State newState, bool loadsAtlases)
    : version(newVersion)
    , state(newState)
    , autoLoadAtlas(loadsAtlases)
    , standbyUrls(BundleData::Get().backupUrls)
{
}

BundleRequest::~BundleRequest() = default;

BundleRequest& BundleRequest::Make(const BundleVersionItem& version, State state, bool autoLoadAtlas)
{
    std::shared_ptr<BundleRequest> request { new BundleRequest(version, state, autoLoadAtlas) };
    BundleData::Get().QueueOf(state).push_back(request);
    return *request;
}

BundleRequest& BundleRequest::Empty()
{
    static const std::shared_ptr<BundleRequest> empty { new BundleRequest({}, State::Local, false) };
    return *empty;
}

BundleRequest& BundleRequest::OnCondition(std::function<bool()> newCondition)
{
    condition = std::move(newCondition);
    return *this;
}
BundleRequest& BundleRequest::OnStart(Listener callback)
{
    startCallback = std::move(callback);
    return *this;
}
BundleRequest& BundleRequest::OnProgressChange(Listener callback)
{
    progressCallback = std::move(callback);
    return *this;
}
BundleRequest& BundleRequest::OnComplete(Listener callback)
{
    completeCallback = std::move(callback);
    return *this;
}
BundleRequest& BundleRequest::SetTag(std::string newTag)
{
    tag = std::move(newTag);
    return *this;
}
BundleRequest& BundleRequest::SetGroup(std::string newGroup)
{
    group = std::move(newGroup);
    return *this;
}

void BundleRequest::Start()
{
    if (version.bundle.empty()) // nothing to do, so nobody is kept waiting
        startCallback = progressCallback = completeCallback = nullptr;
    if (version.bundle.empty() || phase != Phase::Made)
        return;
    const std::shared_ptr<BundleRequest> held = shared_from_this();
    phase = Phase::Started;
    if (const BundleStructure::Bundle* entry = BundleStructure::Instance().Find(version.bundle))
        size = entry->fileSize;
    else
        Log::Error("LoadFromWebRequest buildBundle is null:{}", version.bundle);
    if (condition && !condition())
        BundleData::Get().DropRequests(version.bundle, state);
    else
        std::exchange(startCallback, nullptr)(*this);
}

void BundleRequest::Step()
{
    if (phase == Phase::Ended) {
        Report();
        return;
    }
    if (phase == Phase::Started)
        Send();
    const bool isDone = operation->IsDone();
    UpdateProgress();
    if (isDone) {
        outcome = TakeResult();
        progress = outcome == Outcome::Success ? 1.f : 0.f;
        phase = Phase::Ended;
    }
    GameBundleManager::OnBundleProgressChange(*this, BundleData::Get().SharedProgress(state));
    progressCallback(*this);
}

void BundleRequest::Send()
{
    phase = Phase::Sent;
    const BundleData& data = BundleData::Get();
    if (state == State::Local && HasStandIn() && !CanWaitForServer()) {
        PostponeNewer();
        version = *data.ownVersions.Find(version.bundle);
    }
    if (state == State::CacheLoad) {
        const std::string file = BundleCache::PathOf(version.bundle, version.hash128);
        operation = BundleOperation::Open({ file, version.hash128, true, StandInFile() });
    } else if (state == State::Local && data.IsPacked(version)) {
        const std::string packageName = BundleStructure::GetBundlePackageName(version.bundle);
        operation = BundleOperation::Open({ GameBundleManager::GetBundlePath(packageName), "" });
    } else {
        if (state == State::Local) {
            state = State::RemoteLoad;
            version.url = data.AddressOf(version);
        }
        Download();
    }
}

void BundleRequest::Download()
{
    GameDebug::Log(Tag, "download {} hash:{}", version.url, version.hash128);
    isDownloading = true;
    if (IsLoad(state))
        GameBundleManager::EndTrial(); // it says nothing about the content that a player gives up waiting
    const std::string file = BundleCache::PathOf(version.bundle, version.hash128);
    const float timeLimit = HasStandIn() ? std::max(BundleData::Get().WaitLeft(), 1.f) : 0;
    operation = BundleOperation::Download(
        version.url, { file, version.hash128, state == State::RemoteLoad, StandInFile() }, timeLimit);
    if (state == State::Download)
        GameBundleManager::OnBeforeDownload(*this, nullptr);
}

// Whether this is a newer version of what is packed with the game.
bool BundleRequest::HasStandIn() const
{
    const BundleData& data = BundleData::Get();
    const BundleVersionItem* own = data.ownVersions.Find(version.bundle);
    return IsLoad(state) && own && own->hash128 != version.hash128 && data.IsPacked(*own);
}

std::string BundleRequest::StandInFile() const
{
    return HasStandIn()
        ? GameBundleManager::GetBundlePath(BundleStructure::GetBundlePackageName(version.bundle))
        : "";
}

bool BundleRequest::CanWaitForServer()
{
    BundleData& data = BundleData::Get();
    return data.HasServer() && Device::Network() != Reachability::None && data.WaitLeft() > 0;
}

// It comes in the background, for a later load.
void BundleRequest::PostponeNewer()
{
    BundleData& data = BundleData::Get();
    data.Postpone(version);
    if (data.HasServer() && !BundleData::Has(data.downloading, version.bundle))
        Make(version, State::HotUpgrade, false).Start();
}

void BundleRequest::UpdateProgress()
{
    if (!isDownloading || size == 0)
        return;
    const std::uint64_t received = std::min(operation->BytesReceived(), size);
    // Moves towards what has come, so that a bar does not jump.
    const float shown
        = Lerp(static_cast<float>(downloadedSize), static_cast<float>(received), Clamp01(Clock::DeltaTime()));
    progress = std::max(progress, shown / static_cast<float>(size));
    downloadedSize = received;
}

BundleRequest::Outcome BundleRequest::TakeResult()
{
    if (!operation->Error().empty()) {
        GameBundleManager::LogInnerError("download error:" + version.url + "  " + operation->Error());
        return operation->IsMissing() ? Outcome::NotFound : Outcome::Error;
    }
    if (state == State::HotUpgrade || state == State::ForceUpgrade)
        BundleData::Get().TakeOverWholeUpgrades();
    else if (isDownloading)
        BundleData::Get().TakeOverDownload(version);
    if (IsLoad(state)) {
        std::unique_ptr<BundleFile> bundle = operation->TakeBundle();
        if (!bundle) {
            GameBundleManager::LogInnerError("load error " + version.bundle);
            return operation->IsPoor() ? Outcome::Poor : Outcome::Unusable;
        }
        BundleData::Get().Register(version, std::move(bundle), autoLoadAtlas);
    }
    downloadedSize = size;
    GameDebug::Log(Tag, "{} asset:<color=green>{}</color> finished! {}", EnumName(state), version.bundle,
        version.hash128);
    return Outcome::Success;
}

void BundleRequest::Report()
{
    const std::shared_ptr<BundleRequest> held = shared_from_this();
    phase = Phase::Reported;
    operation.reset();
    if (outcome == Outcome::Success) {
        GameBundleManager::OnBundleComplete(*this);
        std::exchange(completeCallback, nullptr)(*this);
    } else if (!BundleData::Has(BundleData::Get().toRetry, version.bundle))
        BundleData::Get().toRetry.push_back(held);
}

void BundleRequest::Retry()
{
    BundleData::Get().DropRequests(version.bundle, state);
    if (outcome == Outcome::NotFound)
        ReplaceNotFound();
    else if (outcome == Outcome::Unusable)
        ReplaceUnusable();
    else if (outcome == Outcome::Poor)
        ReplacePoor();
    else if (HasStandIn() && !CanWaitForServer())
        Fail("no time to wait for ");
    else if (retryCount < MaxRetries)
        MakeAnother(version, state).Start();
    else
        TryNextServer();
}

void BundleRequest::Resume()
{
    retryCount = 0;
    standbyUrls = BundleData::Get().backupUrls;
    MakeAnother(version, State::Local).Start();
}

// A request in this one's place, for whoever waits for this one.
BundleRequest& BundleRequest::MakeAnother(const BundleVersionItem& newVersion, State newState)
{
    BundleRequest& another = Make(newVersion, newState, autoLoadAtlas);
    another.completeCallback = std::exchange(completeCallback, nullptr);
    another.tag = tag;
    another.group = group;
    another.retryCount = retryCount + 1;
    another.replacementCount = replacementCount;
    another.standbyUrls = standbyUrls;
    return another;
}

void BundleRequest::TryNextServer()
{
    if (standbyUrls.empty()) {
        Fail("auto retry faile!");
        return;
    }
    const std::string server = standbyUrls.front();
    standbyUrls.erase(standbyUrls.begin());
    Log::Error("bundle {} change cdn to:{}", version.bundle, server);
    version.url = server + BundleData::PathOnServer(version.url);
    retryCount = 0;
    MakeAnother(version, state).Start();
}

void BundleRequest::ReplaceNotFound()
{
    if (state != State::HotUpgrade && state != State::ForceUpgrade) {
        Fail(state == State::Download ? "Download error! Server not found bundle:"
                                      : "Remote load error! Server not found bundle:");
        return;
    }
    BundleData& data = BundleData::Get();
    StoredVersions& upgrades = state == State::HotUpgrade ? data.hotUpgrades : data.forceUpgrades;
    upgrades.Remove(version.bundle);
    upgrades.Store();
    GameBundleManager::LoadBundle(version.bundle, true)
        .OnComplete(std::exchange(completeCallback, nullptr))
        .SetGroup(group)
        .SetTag(tag)
        .Start();
}

void BundleRequest::ReplaceUnusable()
{
    BundleData& data = BundleData::Get();
    ForgetDownload(version.bundle);
    if (++replacementCount > MaxReplacements) {
        Fail("no usable file:");
        return;
    }
    if (state == State::CacheLoad) {
        MakeAnother(version, State::Local).Start();
        return;
    }
    version.url = data.AddressOf(version);
    BundleRequest& download = MakeAnother(version, State::RemoteLoad);
    if (GameBundleManager::OnBeforeDownload.Count() == 0)
        download.Start();
    else
        GameBundleManager::OnBeforeDownload(
            download, [held = download.shared_from_this()] { held->Start(); });
}

// It would be as poor the next time. Only another upgrade brings a better one.
void BundleRequest::ReplacePoor()
{
    Log::Error("The newer {} can't be read or lacks most of what the game needs: the packed one is used",
        version.bundle);
    BundleData& data = BundleData::Get();
    GameBundleManager::SetLocalBundleVersionNum(Preferences::GetInt(BundleData::NewestUpgradeKey));
    ForgetDownload(version.bundle);
    const BundleVersionItem own = *data.ownVersions.Find(version.bundle);
    data.localVersions.Put(own);
    data.localVersions.Store();
    MakeAnother(own, State::Local).Start();
}

// What this build was made with stands in for newer content that can't be had.
bool BundleRequest::TryOwnVersion()
{
    const BundleVersionItem* own = BundleData::Get().ownVersions.Find(version.bundle);
    if (!IsLoad(state) || !own || own->hash128 == version.hash128)
        return false;
    if (HasStandIn())
        PostponeNewer();
    retryCount = replacementCount = 0;
    standbyUrls = BundleData::Get().backupUrls;
    MakeAnother(*own, State::Local).Start();
    return true;
}

void BundleRequest::Fail(std::string_view reason)
{
    Log::Error("{}{} state:{}", reason, version.bundle, EnumName(state));
    if (TryOwnVersion())
        return;
    BundleData& data = BundleData::Get();
    data.failed.push_back(shared_from_this());
    if (IsLoad(state) && outcome == Outcome::Error && completeCallback)
        data.Interrupt(shared_from_this());
    GameBundleManager::OnBundleErrorHappen(*this);
}
