// Whether there is a network, of what kind and how fast: several addresses are asked at once, the first
// answer counts.
#include "engine/core/Clock.h"
#include "engine/core/JsonRecords.h"
#include "engine/device/Device.h"
#include "engine/net/Http.h"
#include "framework/App.h"
#include "framework/NetCheckSetting.h"
#include "framework/Resources.h"

#include <algorithm>

namespace {
constexpr float GiveUpAfter = 30;
constexpr float SecondsBetweenChecks = 300;
constexpr float NeverZero = 0.0001f; // 0 means "not yet"

App::NetState ReportedNetwork()
{
    switch (Device::Network()) {
    case Reachability::Carrier:
        return App::NetState::Mobile;
    case Reachability::LocalNetwork:
        return App::NetState::Wifi;
    default:
        return App::NetState::Dectect;
    }
}

std::vector<NetCheckSetting::Target> Targets()
{
    // Without the setting there are no targets: DetectNet then asks nobody, and its check simply
    // runs out after 30 seconds.
    return Resources::LoadText("NetCheckSetting") ? QVSetting::RuntimeLoad<NetCheckSetting>()->targets
                                                  : std::vector<NetCheckSetting::Target>();
}
}

void App::DetectNet()
{
    const float now = Clock::GameTime();
    // A check that got no answer within 30 seconds is written off here, or isRunning would block
    // each later one.
    if (now - net.startTime > GiveUpAfter)
        net.startTime = 0;
    const bool isRunning = net.startTime != 0;
    const bool isRecent = net.lastAnswerTime != 0 && now - net.lastAnswerTime <= SecondsBetweenChecks;
    if (isRunning || isRecent)
        return;
    net.isWaiting = true;
    // At game time 0 the sum is 0.0001, so a check begun at that moment still counts as running.
    net.startTime = now + NeverZero;
    for (const NetCheckSetting::Target& target : Targets())
        StartCoroutineWork([this, target] { return PingNet(target.url, target.tag); });
}

// Takes its strings by value, because the coroutine still needs the tag after the wait.
Routine App::PingNet(std::string url, std::string pingTag)
{
    // Another target may have answered before this one got its turn; then no request is sent.
    if (!net.isWaiting)
        co_return;
    const float startTime = Clock::GameTime();
    const auto request = HttpRequest::Make(HttpRequest::Method::Get, url);
    request->Send();
    co_await request->Finished();
    // A server that only has errors to tell is no answer; a failed connection is one.
    if (request->GetResult() == HttpRequest::Result::ProtocolError)
        co_return;

    const float now = Clock::GameTime();
    // Has to be read before the last line sets lastAnswerTime.
    const bool isFirst = net.lastAnswerTime == 0;
    // Only the answer that finds isWaiting set ends the check. Later ones skip this block, but
    // still report their ping and move lastAnswerTime on.
    if (net.isWaiting) {
        net.isWaiting = false;
        // Kept above 0, since GetNetQuality takes 0 for "not measured".
        net.duration = std::max(now - net.startTime, NeverZero);
        net.startTime = 0;
        net.state = ReportedNetwork();
        if (isFirst && net.state == NetState::Wifi)
            StartCoroutineWork(&GameBundleManager::DetectVersion);
        OnConnectNet(net.state, isFirst);
    }
    OnPing(net.state, pingTag, now - startTime);
    net.lastAnswerTime = now + NeverZero;
}

App::NetState App::Net() const
{
    return net.state;
}

App::NetQuality App::GetNetQuality() const
{
    if (net.duration <= 0)
        return NetQuality::None;
    // The limits belong to the better grade: 3 seconds are Good, 4 are Normal, 10 are Slow and
    // 10.5 are VerySlow.
    return net.duration <= 3 ? NetQuality::Good
        : net.duration <= 5  ? NetQuality::Normal
        : net.duration <= 10 ? NetQuality::Slow
                             : NetQuality::VerySlow;
}
