// The two queues of requests: loads, which somebody waits for, and downloads for later.
#include "engine/core/Clock.h"
#include "engine/core/Contains.h"
#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "engine/files/BundleFile.h"
#include "framework/GameDebug.h"
#include "framework/bundles/BundleCache.h"
#include "framework/bundles/BundleData.h"
#include "framework/bundles/BundleStructure.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
using State = BundleRequest::State;

constexpr int MaxActiveRequests = 10; // in each queue
constexpr std::size_t MaxErrorLines = 30;
constexpr double SecondsToNextAttempt = 5;

// Finished requests stay until all have finished, so that a loading bar counts them. The callbacks of one may
// drop another.
void StepQueue(BundleData::Requests& queue)
{
    int active = 0;
    for (const auto& request : BundleData::Requests(queue))
        if (request->IsUnderWay() && Contains(queue, request) && active++ < MaxActiveRequests)
            request->Step();
    if (BundleData::IsIdle(queue))
        std::erase_if(queue, [](const auto& request) { return request->IsComplete(); });
}

// Whoever waits for a bundle sees all kinds of loads as one.
bool IsOfKind(const BundleRequest& request, State kind)
{
    return request.GetState() == kind
        || (BundleRequest::IsLoad(kind) && BundleRequest::IsLoad(request.GetState()));
}

bool IsAnyDownloading(const BundleData::Requests& queue)
{
    return std::ranges::any_of(queue, [](const auto& request) { return request->IsDownloading(); });
}

void FinishHotUpgrade(BundleData& data)
{
    if (!data.isHotUpgrading || !BundleData::IsIdle(data.downloading))
        return;
    data.isHotUpgrading = false;
    if (data.hotUpgrades.values.empty())
        GameBundleManager::OnHotUpgradeComplete();
}

// The player waits no longer: what is still missing comes while he plays.
void ContinueInBackground(BundleData& data)
{
    std::erase_if(
        data.loading, [](const auto& request) { return request->GetState() == State::ForceUpgrade; });
    for (const BundleVersionItem& item : data.forceUpgrades.values)
        if (!BundleCache::IsCached(item.bundle, item.hash128))
            BundleRequest::Make(item, State::HotUpgrade, false).Start();
}

// Whoever waits for the upgrade hears of it once, whatever later downloads bring.
void FinishForceUpgrade(BundleData& data)
{
    if (!data.isForceUpgrading)
        return;
    if (!BundleData::IsIdle(data.loading)) {
        if (data.WaitLeft() > 0)
            return;
        ContinueInBackground(data);
    }
    data.isForceUpgrading = false;
    const Action onComplete = std::exchange(data.onForceComplete, nullptr);
    const auto onError = std::exchange(data.onForceError, nullptr);
    BundleData::Requests failed = data.failed;
    std::erase_if(failed, [](const auto& request) { return request->GetState() != State::ForceUpgrade; });
    if (!data.forceUpgrades.values.empty()) {
        onError(failed);
        return;
    }
    GameBundleManager::OnForceUpgradeComplete();
    onComplete();
}

void ReportFailures(BundleData& data)
{
    if (!data.failed.empty() && BundleData::IsIdle(data.loading) && BundleData::IsIdle(data.downloading))
        GameBundleManager::OnErrorHappen(std::exchange(data.failed, {}));
}
}

void GameBundleManager::Update()
{
    BundleData& data = BundleData::Get();
    StepQueue(data.loading);
    StepQueue(data.downloading);
    while (!data.toRetry.empty()) {
        const auto request = data.toRetry.front();
        data.toRetry.erase(data.toRetry.begin());
        request->Retry();
    }
    data.ResumeInterrupted();
    FinishHotUpgrade(data);
    FinishForceUpgrade(data);
    ReportFailures(data);
}

bool BundleData::Has(const Requests& queue, std::string_view bundle)
{
    return std::any_of(
        queue.begin(), queue.end(), [&](const auto& request) { return request->GetBundleName() == bundle; });
}

BundleData::Requests& BundleData::QueueOf(State state)
{
    return state == State::HotUpgrade || state == State::Download ? downloading : loading;
}

bool BundleData::IsIdle(const Requests& queue)
{
    return std::none_of(
        queue.begin(), queue.end(), [](const auto& request) { return request->IsUnderWay(); });
}

void BundleData::DropRequests(const std::string& bundle, State state)
{
    std::erase_if(QueueOf(state), [&](const auto& request) { return request->GetBundleName() == bundle; });
}

void BundleData::Interrupt(std::shared_ptr<BundleRequest> load)
{
    interrupted.push_back(std::move(load));
    nextAttempt = Clock::RealTime() + SecondsToNextAttempt;
}

void BundleData::ResumeInterrupted()
{
    if (interrupted.empty() || Clock::RealTime() < nextAttempt || Device::Network() == Reachability::None)
        return;
    for (const auto& load : std::exchange(interrupted, {}))
        load->Resume();
}

float BundleData::SharedProgress(State state)
{
    std::uint64_t received = 0, size = 0;
    for (const auto& request : QueueOf(state)) {
        if (!IsOfKind(*request, state))
            continue;
        received += request->GetDownloadedSize();
        size += request->GetSize();
    }
    return size == 0 ? 0 : static_cast<float>(received) / static_cast<float>(size);
}

BundleRequest& GameBundleManager::LoadBundle(const std::string& bundleName, bool autoLoadAtlas)
{
    const BundleData& data = BundleData::Get();
    if (BundleData::Has(data.loading, bundleName) || BundleData::Has(data.interrupted, bundleName)) {
        Log::Error("Bundle:{} 已在请求队列!", bundleName);
        return BundleRequest::Empty();
    }
    if (HasLoaded(bundleName)) {
        Log::Error("Bundle:{} 已经装载成功!", bundleName);
        return BundleRequest::Empty();
    }
    if (const BundleVersionItem* downloaded = data.cacheVersions.Find(bundleName))
        return BundleRequest::Make(*downloaded, State::CacheLoad, autoLoadAtlas);
    if (const BundleVersionItem* local = data.localVersions.Find(bundleName))
        return BundleRequest::Make(*local, State::Local, autoLoadAtlas);
    Log::Error("BundleVersionItem is null:{}", bundleName);
    return BundleRequest::Empty();
}

BundleRequest& GameBundleManager::DownloadBundle(const std::string& bundleName)
{
    const BundleData& data = BundleData::Get();
    const BundleVersionItem* local = data.localVersions.Find(bundleName);
    if (BundleData::Has(data.loading, bundleName) || BundleData::Has(data.downloading, bundleName)
        || HasLoaded(bundleName) || ExistInLocal(bundleName) || !local)
        return BundleRequest::Empty();
    GameDebug::Log("GameBundleManager", "DownloadBundle:" + bundleName);
    return BundleRequest::Make(
        { bundleName, local->hash128, data.AddressOf(*local), {} }, State::Download, false);
}

void GameBundleManager::BringBundle(const std::string& bundleName)
{
    const auto load = [bundleName](const BundleRequest&) { LoadBundle(bundleName, true).Start(); };
    if (!ExistInLocal(bundleName))
        DownloadBundle(bundleName).OnComplete(load).Start();
    else if (!HasLoaded(bundleName))
        LoadBundle(bundleName, true).Start();
}

bool GameBundleManager::IsDownloadingBundle(std::string_view bundle)
{
    for (const auto& request : BundleData::Get().downloading)
        if (request->GetBundleName() == bundle)
            return !request->IsComplete();
    return false;
}

bool GameBundleManager::IsRemoteLoading()
{
    return IsAnyDownloading(BundleData::Get().loading);
}

bool GameBundleManager::IsDownloading()
{
    return IsAnyDownloading(BundleData::Get().downloading);
}

float GameBundleManager::GetProgress(State kind)
{
    float sum = 0;
    int count = 0;
    for (const auto& request : BundleData::Get().QueueOf(kind)) {
        if (!IsOfKind(*request, kind))
            continue;
        sum += request->GetProgress();
        ++count;
    }
    return count == 0 ? 1 : sum / static_cast<float>(count);
}

std::string GameBundleManager::DumpInfo(std::string_view firstLine)
{
    const BundleData& data = BundleData::Get();
    std::string text { firstLine };
    for (const auto& request : data.loading)
        if (request->IsDownloading())
            text += "\nLoading " + request->GetBundleName();
    for (const auto& request : data.downloading)
        if (request->IsDownloading())
            text += "\nDownLoading " + request->GetBundleName();
    for (const std::string& line : data.errorLines)
        text += "\n" + line;
    Log::Error("Dump:{}", text);
    return text;
}

void GameBundleManager::LogInnerError(std::string line)
{
    auto& lines = BundleData::Get().errorLines;
    if (lines.size() < MaxErrorLines)
        lines.push_back(std::move(line));
}

void GameBundleManager::RegisterPreDownloadRule(DownloadRule rule)
{
    BundleData::Get().downloadRules.push_back(std::move(rule));
}

void GameBundleManager::StartPreDownload(const std::string& group)
{
    int number = 0;
    for (const DownloadRule& rule : BundleData::Get().downloadRules) {
        ++number;
        const auto [applies, bundles] = rule();
        if (!applies || bundles.empty())
            continue;
        GameDebug::Log("GameBundleManager", "<color=red>PreDownload rule{} {} bundle to download</color>",
            number, bundles.size());
        for (const std::string& bundle : bundles)
            DownloadBundle(bundle).SetGroup(group).Start();
    }
}
