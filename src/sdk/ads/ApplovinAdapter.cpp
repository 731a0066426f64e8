/*
 * Connects the adverts of the game to the mediation service, with one slot of state for each type.
 * Init starts the service, OnReady loads both types, and from then on each advert that is closed
 * or fails to display is followed by the next load. Show leaves the callbacks of AdsAdapter in the
 * slot, and the service's events take them out again. Adverts of type Insert count as watched once
 * displayed, rewarded ones only when they are closed after a reward.
 */
#include "sdk/ads/ApplovinAdapter.h"

#include "engine/core/Clock.h"
#include "framework/DB.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/local_user/UserKeys.h"

namespace {
constexpr std::string_view Tag = "Applovin";
constexpr int LongestDelay = 6; // as a power of 2, in seconds

AdMediation& Service()
{
    return *OutsideServices::Current().ads;
}

void LogEvent(const char* kind, const char* what)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("Applovin:{}:{}", kind, what));
}
void LogEvent(const char* kind, const char* what, float seconds)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("Applovin:{}:{}", kind, what), seconds);
}
}

void ApplovinAdapter::Init()
{
    AdsAdapter::Init();
    ReportEarlierRevenues();
    // Consent that was stored earlier is passed on before the service starts, so it holds from the
    // first load.
    if (DB::GetInt(UserKeys::AdsGdpr) == 1)
        SendAcceptGdpr();
    Service().Start(AdsPlaySetting::Instance->AdsPlatform.appKey, *this);
}

void ApplovinAdapter::SendAcceptGdpr()
{
    Service().SetConsent(true);
}

// The first of all services. The others follow it.
void ApplovinAdapter::OnReady(const std::string& countryCode)
{
    PluginDebug::Log(Tag, "Ready");
    // Revenue reports carry the country, so it is set before anything is loaded.
    country = countryCode;
    LoadAds();
    QuillvanePlugin::UMP_ConsentResult = true;
    QuillvanePlugin::InitPlugins();
}

// --- Loading ---

void ApplovinAdapter::LoadAds()
{
    Load(AdType::Insert);
    Load(AdType::Video);
}

void ApplovinAdapter::Load(AdType type)
{
    const AdsPlaySetting& setting = *AdsPlaySetting::Instance;
    Service().Load(type, type == AdType::Insert ? setting.adInsertId : setting.adVideoId);
}

bool ApplovinAdapter::IsVedioLoaded(const std::string& adUnitId) const
{
    return Service().IsReady(AdType::Video, adUnitId);
}
bool ApplovinAdapter::IsInsertLoaded(const std::string& adUnitId) const
{
    return Service().IsReady(AdType::Insert, adUnitId);
}

std::string ApplovinAdapter::GetLoadedMedia(AdType type) const
{
    return type == AdType::Insert ? insert.media : video.media;
}

void ApplovinAdapter::OnLoaded(AdType type, const AdMediation::Ad& ad)
{
    Slot& slot = Of(type);
    PluginDebug::Log(Tag, "{} loaded", slot.name);
    // After a success the delays begin again at 2 seconds.
    slot.failedLoads = 0;
    slot.media = ad.network;
    const float now = Clock::GameTime();
    LogEvent(slot.name, "Loaded", now - std::exchange(slot.loadTime, now));
    // Seconds from the last display to this load: shown at 50 and loaded at 58 gives 8.
    LogEvent(slot.name, "FillSpeed", now - slot.playTime);
}

// It tries again and again, more and more slowly.
void ApplovinAdapter::OnLoadFailed(AdType type, const std::string& unitId, const AdMediation::Error& error)
{
    Slot& slot = Of(type);
    PluginDebug::Log(Tag, "{} load failed:{}:{}:{}", slot.name, unitId, error.code, error.message);
    LogEvent(slot.name, "LoadFailed");
    ++slot.failedLoads;
    // The delay doubles with each failure in a row: 2, 4, 8, 16, 32 and 64 seconds, and it stays
    // at 64 from the sixth on. The retry depends on AdsAdapter::Update.
    RunLater(static_cast<float>(1 << std::min(slot.failedLoads, LongestDelay)), [this, type] { Load(type); });
}

// --- Showing ---

bool ApplovinAdapter::ShowVideo(const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed)
{
    // A reward noted for an earlier video must not pay for this one.
    shouldSendReward = false;
    return Show(AdType::Video, adUnitId, std::move(onWatched), std::move(onFailed));
}
bool ApplovinAdapter::ShowInsert(const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed)
{
    return Show(AdType::Insert, adUnitId, std::move(onWatched), std::move(onFailed));
}

bool ApplovinAdapter::Show(AdType type, const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed)
{
    if (!Service().IsReady(type, adUnitId))
        return false;
    // Both callbacks are in place before the service is asked, as its events look for them in the
    // slot. When no advert is ready, the slot is left untouched.
    Of(type).onWatched = std::move(onWatched);
    Of(type).onFailed = std::move(onFailed);
    Service().Show(type, adUnitId);
    return true;
}

void ApplovinAdapter::OnDisplayed(AdType type, const AdMediation::Ad& ad)
{
    Slot& slot = Of(type);
    const float now = Clock::GameTime();
    LogEvent(slot.name, "Displayed", now - std::exchange(slot.playTime, now));
    if (type != AdType::Insert)
        return;
    // The callback is emptied as it is taken, so one display pays out once. It leads to
    // AdsAdapter::Complete, which reports the show and records it.
    std::exchange(slot.onWatched, nullptr)(ad.revenue, ad.network);
    ExtendInsertAdPlayTime();
}

void ApplovinAdapter::OnDisplayFailed(AdType type, const AdMediation::Ad& ad, const AdMediation::Error& error)
{
    Slot& slot = Of(type);
    PluginDebug::Log(Tag, "{} display failed:{}:{}:{}", slot.name, ad.unitId, error.code, error.message);
    LogEvent(slot.name, "FailedToDisplay");
    // An advert that was never displayed must not count as watched, so its callback is dropped
    // before the failure is passed on.
    slot.onWatched = nullptr;
    std::exchange(slot.onFailed, nullptr)(error.code, ad.network);
    Load(type);
}

void ApplovinAdapter::OnClicked(AdType type, const AdMediation::Ad&)
{
    LogEvent(Of(type).name, "Clicked");
}

void ApplovinAdapter::OnRewarded(const AdMediation::Ad&)
{
    LogEvent(video.name, "ReceivedReward");
    // Only a note: the callback waits for OnHidden, so the game gives the reward when the video is
    // gone from the screen.
    shouldSendReward = true;
}

void ApplovinAdapter::OnHidden(AdType type, const AdMediation::Ad& ad)
{
    if (type != AdType::Insert) {
        LogEvent(video.name, "Dismissed");
        // Taken out even when no reward came, so a video that was broken off leaves no callback
        // behind.
        const OnWatched onWatched = std::exchange(video.onWatched, nullptr);
        if (std::exchange(shouldSendReward, false))
            onWatched(ad.revenue, ad.network);
        // Runs for a video that was broken off too: the shared pause begins anew, though the type
        // of the last advert stays as it was.
        ExtendInsertAdPlayTime();
    }
    Load(type);
}
