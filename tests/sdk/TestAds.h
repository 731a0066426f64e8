/*
 * Stands in for the advert service and notes what it is asked to do, while its public fields
 * decide how it answers. OfferAds puts it into the game outside SdkTest, and WithdrawAds must
 * follow to bring back the local services.
 */
#pragma once

#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

#include <vector>

// An advert service that does what a test says.
class TestAds final : public AdMediation {
public:
    void Start(const std::string&, Listener& newListener) override
    {
        // Kept so that a test can report readiness or results later, at a time of its choosing.
        listener = &newListener;
        if (startsAtOnce)
            listener->OnReady("DE");
    }
    void SetConsent(bool isGiven) override { hasConsent = isGiven; }
    void Load(AdType type, const std::string&) override { loads.push_back(type); }
    bool IsReady(AdType, const std::string&) const override { return isReady; }
    void Show(AdType, const std::string&) override { ++shown; }

    Listener* listener = nullptr;
    std::vector<AdType> loads;
    bool startsAtOnce = false;
    bool isReady = true;
    bool hasConsent = false;
    int shown = 0;
};

// Adverts wherever the game has a place for them.
inline TestAds* OfferAds()
{
    // The services can be moved but not copied, and sharing them keeps the lambda copyable. They
    // are moved out by the first call, so this factory serves once.
    auto services = std::make_shared<OutsideServices>(OutsideServices::Local());
    auto* ads = new TestAds;
    services->ads.reset(ads);
    OutsideServices::Make = [services] { return std::move(*services); };
    OutsideServices::Forget();
    AdsPlaySetting::Load();
    QuillvanePlugin::Ads.Init();
    return ads;
}
inline void WithdrawAds()
{
    AdsPlaySetting::Instance = nullptr;
    OutsideServices::Make = OutsideServices::Local;
}
