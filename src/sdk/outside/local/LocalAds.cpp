/*
 * Plays the game's own advert scenes in place of a network's. Load starts a routine that waits for
 * the home map and the pictures, then puts an entry into `ads`; IsReady looks for that entry, and
 * Show opens a window with the next scene. Start must come first, since the later steps use the
 * listener without a check for null.
 */
#include "sdk/outside/local/LocalAds.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/State.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/local/UIAdvert.h"
#include "shell/MapState.h"
#include "ui/UIWindowManager.h"

namespace {
constexpr const char* Bundle = "ui/ui_adverts";
constexpr const char* Scenes[] { "AdvertCat", "AdvertBeige" };
constexpr float StartTime = 0.5f, FetchTime = 1; // seconds, as a quick network would take

// Each time the next one.
const char* NextScene()
{
    // The count is kept in the preferences, so the turn goes on after a restart: 2 gives 2 % 2 =
    // 0, "AdvertCat", and 3 gives "AdvertBeige". The cast keeps the index from being negative.
    constexpr std::string_view Key = "LocalAdvert";
    const int number = Preferences::GetInt(Key);
    Preferences::SetInt(Key, number + 1);
    return Scenes[static_cast<unsigned>(number) % std::size(Scenes)];
}

bool IsAtHome()
{
    const auto* home = App::Instance() ? dynamic_cast<MapState*>(App::Instance()->CurentState()) : nullptr;
    return home && home->IsComplete();
}
}

void LocalAds::Start(const std::string&, Listener& newListener)
{
    listener = &newListener;
    TellReady(this).StopWith(this);
}

Routine LocalAds::TellReady(LocalAds* self)
{
    co_await Seconds(StartTime);
    self->listener->OnReady(QuillvanePlugin::Ip.GetCountryCode());
}

// --- Loading ---

void LocalAds::Load(AdType type, const std::string& unitId)
{
    // `second` is false while this kind is being fetched, so a repeated Load starts no second
    // routine.
    if (fetching.insert(type).second)
        Fetch(this, type, unitId).StopWith(this);
}

// The pictures wait until the game itself has all that it needs.
Routine LocalAds::Fetch(LocalAds* self, AdType type, std::string unitId)
{
    // `unitId` is a copy because a reference could dangle once the routine has waited.
    co_await Seconds(FetchTime);
    co_await WaitUntil { IsAtHome };
    if (Device::Network() == Reachability::None) {
        // The mark goes before the listener is told, so that it may call Load again from within
        // OnLoadFailed. An advert from an earlier load is dropped, too.
        self->fetching.erase(type);
        self->ads.erase(type);
        self->listener->OnLoadFailed(type, unitId, { "NetworkError", "There is no network" });
        co_return;
    }
    // Both kinds may get here before the bundle is there; the exchange lets only the first one
    // start loading it.
    if (!GameBundleManager::HasLoaded(Bundle) && !std::exchange(self->hasAskedForPictures, true))
        GameBundleManager::LoadBundle(Bundle, true).Start();
    co_await WaitUntil { [] { return GameBundleManager::HasLoaded(Bundle); } };
    self->fetching.erase(type);
    self->ads[type] = { .unitId = unitId,
        .network = "MergeHome",
        .format = type == AdType::Video ? "rewarded" : "interstitial" };
    self->listener->OnLoaded(type, self->ads[type]);
}

bool LocalAds::IsReady(AdType type, const std::string&) const
{
    return ads.contains(type);
}

// --- Showing ---

void LocalAds::Show(AdType type, const std::string&)
{
    // Throws when nothing of this kind was loaded, outside the try block. The copy leaves the
    // entry in `ads`, so the kind stays ready.
    Ad ad = ads.at(type);
    ad.creativeId = NextScene();
    try {
        Play(type, ad);
    } catch (const std::exception& e) {
        listener->OnDisplayFailed(type, ad, { "DisplayError", e.what() });
        return;
    }
    listener->OnDisplayed(type, ad);
    listener->OnPaid(ad);
}

void LocalAds::Play(AdType type, const Ad& ad)
{
    const Template* scene = GameBundleManager::GetPrefab(ad.creativeId);
    if (!scene)
        throw std::runtime_error("There is no scene " + ad.creativeId);
    const auto onWatched = [this, type, ad] {
        if (type == AdType::Video)
            listener->OnRewarded(ad);
    };
    auto& window = UIWindowManager::Instance()->Get<UIAdvert>();
    window.SetScene(
        *scene, type == AdType::Video, onWatched, [this, type, ad] { listener->OnHidden(type, ad); });
    UIWindowManager::Instance()->Show(window);
}
