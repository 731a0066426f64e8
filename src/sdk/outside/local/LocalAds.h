#pragma once

#include "sdk/outside/AdMediation.h"

// Adverts for the game itself. There are none yet.
class LocalAds final : public AdMediation {
public:
    void Start(const std::string& key, Listener& listener) override { listener.OnReady(""); }
    void Load(AdType type, const std::string& unitId) override { }
    bool IsReady(AdType type, const std::string& unitId) const override { return false; }
    void Show(AdType type, const std::string& unitId) override { }
};
