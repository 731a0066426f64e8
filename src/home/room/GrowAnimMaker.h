#pragma once

#include "engine/core/Action.h"
#include "engine/scene/Component.h"

// On a piece of furniture: lets its parts grow in one after the other, the rearmost first. Parts have a
// GrowAnimSelector.
class GrowAnimMaker final : public Component {
public:
    static constexpr float PartDelay = 0.25f; // seconds from one part to the next

    void PlayGrowAgile(float delay, Action onStart, Action onComplete, bool needEndEffect);
};
