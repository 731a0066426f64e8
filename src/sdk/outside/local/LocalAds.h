#pragma once

#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "sdk/outside/AdMediation.h"

#include <map>
#include <set>

// Adverts for the game itself, from its own content. Without a network there are none, as on a phone.
class LocalAds final : public AdMediation, public Object {
public:
    void Start(const std::string& key, Listener& newListener) override;
    void SetConsent(bool) override { } // these know nothing of the player
    void Load(AdType type, const std::string& unitId) override;
    bool IsReady(AdType type, const std::string& unitId) const override;
    void Show(AdType type, const std::string& unitId) override;

private:
    static Routine TellReady(LocalAds* self);
    static Routine Fetch(LocalAds* self, AdType type, std::string unitId);
    void Play(AdType type, const Ad& ad);

    Listener* listener = nullptr;
    std::set<AdType> fetching;
    bool hasAskedForPictures = false;
    std::map<AdType, Ad> ads; // there is always a next one
};
