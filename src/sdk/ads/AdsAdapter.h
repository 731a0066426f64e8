#pragma once

#include "engine/core/Action.h"
#include "sdk/ads/AdsPlaySetting.h"

#include <functional>
#include <initializer_list>
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Adverts at the places of the game that offer them. Where one is offered, the place is tracked:
//     if (ads.IsActive("OpenGift")) { ads.TrackLogicPoint("OpenGift"); … }
//     ads.ShowAds("OpenGift", [] { /* the reward */ });
class AdsAdapter {
public:
    virtual ~AdsAdapter() = default;
    virtual void Init();

    // --- Offers ---
    bool IsActive(std::string_view logicPoint) const;
    bool IsActive(std::initializer_list<std::string_view> logicPoints) const; // any of them
    ShowResult GetResult(std::string_view logicPoint) const;
    // An advert is offered at this place. False for the first time since the last one was watched here.
    bool TrackLogicPoint(std::string_view logicPoint);
    bool TrackLogicPoint(std::initializer_list<std::string_view> logicPoints);

    // False when none is shown. Once it was watched to its end, `onComplete` runs.
    bool ShowAds(std::string_view logicPoint, Action onComplete = {});
    // At the first of the places that can show one.
    bool ShowAds(Action onComplete, std::initializer_list<std::string_view> logicPoints);

    Event<AdType, const std::string&, const std::string&> OnBeforeShowAds; // place and network
    Event<AdType, const std::string&, double, const std::string&> OnCompleteShowAds; // and dollars
    Event<AdType, const std::string&, const std::string&, const std::string&> OnFailedShowAds; // and reason

    // --- Players who have paid see only adverts that they ask for ---
    void TagPurchase();
    void UnTagPurchase();
    bool RemovedPopAds() const { return hasRemoveAd; }
    Event<> OnTagPurchase, OnUnTagPurchase;

    // The next one that comes by itself takes its time from now on.
    static void ExtendInsertAdPlayTime();

    // --- The service ---
    virtual void SendAcceptGdpr() = 0; // the player has agreed to adverts that are chosen for him
    virtual bool IsVedioLoaded(const std::string& adUnitId) const = 0;
    virtual bool IsInsertLoaded(const std::string& adUnitId) const = 0;

    void Update(); // every frame

protected:
    using OnWatched = Callback<double, const std::string&>; // dollars and network
    using OnFailed = Callback<const std::string&, const std::string&>; // reason and network

    // False when there is none after all.
    virtual bool ShowVideo(const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed) = 0;
    virtual bool ShowInsert(const std::string& adUnitId, OnWatched onWatched, OnFailed onFailed) = 0;
    virtual void LoadAds() = 0;
    virtual std::string GetLoadedMedia(AdType type) const = 0;

    void RunLater(float seconds, Action action);

private:
    struct TimedAction {
        float execTime = 0;
        Action action;
    };

    bool Show(const AdLogicUnit& unit, const Action& onComplete);
    void OnRefused(const AdLogicUnit& unit, ShowResult result);
    void Complete(
        const AdLogicUnit& unit, double revenue, const std::string& media, const Action& onComplete);
    static void ReportShow(const AdLogicUnit& unit);
    static void CountVideo(std::string_view logicPoint);

    bool hasInit = false;
    bool hasRemoveAd = false;
    std::set<std::string, std::less<>> trackedPoints; // offered, and not yet taken up
    std::vector<TimedAction> timedActions;
};
