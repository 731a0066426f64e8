#pragma once

#include "sdk/outside/AdType.h"

#include <string>

// Brings adverts. There is at most one of each kind at hand.
class AdMediation {
public:
    struct Ad {
        std::string unitId, network, format, placement, creativeId;
        double revenue = 0; // dollars
    };
    struct Error {
        std::string code, message;
    };

    // What it tells of its adverts.
    class Listener {
    public:
        virtual void OnReady(const std::string& countryCode) = 0;
        virtual void OnLoaded(AdType type, const Ad& ad) = 0;
        virtual void OnLoadFailed(AdType type, const std::string& unitId, const Error& error) = 0;
        virtual void OnDisplayed(AdType type, const Ad& ad) = 0;
        virtual void OnDisplayFailed(AdType type, const Ad& ad, const Error& error) = 0;
        virtual void OnClicked(AdType type, const Ad& ad) = 0;
        virtual void OnRewarded(const Ad& ad) = 0; // the player has seen enough of it
        virtual void OnHidden(AdType type, const Ad& ad) = 0;
        virtual void OnPaid(const Ad& ad) = 0;

    protected:
        ~Listener() = default;
    };

    virtual ~AdMediation() = default;
    virtual void Start(const std::string& key, Listener& listener) = 0;
    virtual void SetConsent(bool isGiven) = 0; // whether adverts may be chosen by what is known of the player
    virtual void Load(AdType type, const std::string& unitId) = 0;
    virtual bool IsReady(AdType type, const std::string& unitId) const = 0;
    virtual void Show(AdType type, const std::string& unitId) = 0;
};
