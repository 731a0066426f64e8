#pragma once

#include "sdk/ads/AdsAdapter.h"
#include "sdk/outside/AdMediation.h"

#include <string>

// Adverts from the service that chooses among many networks. One of each kind is always being loaded.
class ApplovinAdapter final : public AdsAdapter, private AdMediation::Listener {
public:
    void Init() override;
    void SendAcceptGdpr() override;
    bool IsVedioLoaded(const std::string& adUnitId) const override;
    bool IsInsertLoaded(const std::string& adUnitId) const override;

private:
    // What is known of one kind of adverts, and who waits for the one that is shown.
    struct Slot {
        const char* name;
        std::string media = "none"; // the network of the last one that was loaded
        float loadTime = 0, playTime = 0; // of the last one
        int failedLoads = 0; // one after the other
        OnWatched onWatched;
        OnFailed onFailed;
    };

    bool ShowVideo(const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed) override;
    bool ShowInsert(const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed) override;
    void LoadAds() override;
    std::string GetLoadedMedia(AdType type) const override;
    bool Show(AdType type, const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed);
    void Load(AdType type);
    Slot& Of(AdType type) { return type == AdType::Insert ? insert : video; }

    void OnReady(const std::string& countryCode) override;
    void OnLoaded(AdType type, const AdMediation::Ad& ad) override;
    void OnLoadFailed(AdType type, const std::string& unitId, const AdMediation::Error& error) override;
    void OnDisplayed(AdType type, const AdMediation::Ad& ad) override;
    void OnDisplayFailed(AdType type, const AdMediation::Ad& ad, const AdMediation::Error& error) override;
    void OnClicked(AdType type, const AdMediation::Ad& ad) override;
    void OnRewarded(const AdMediation::Ad& ad) override;
    void OnHidden(AdType type, const AdMediation::Ad& ad) override;

    // --- In AdRevenues.cpp ---
    static void ReportEarlierRevenues();
    void OnPaid(const AdMediation::Ad& ad) override;

    Slot insert { .name = "Insert" }, video { .name = "Video" };
    bool shouldSendReward = false; // the player has seen enough of the shown one
    std::string country;
};
