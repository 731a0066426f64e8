#pragma once

#include "sdk/outside/AdMediation.h"

#include <vector>

// An advert service that does what a test says.
class TestAds final : public AdMediation {
public:
    void Start(const std::string&, Listener& newListener) override
    {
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
