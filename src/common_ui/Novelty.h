#pragma once

#include "engine/core/Clock.h"
#include "engine/input/Input.h"

#include <limits>

// Something that has come up under busy fingers: no tap is meant for it before the player can have noticed it.
class Novelty {
public:
    static constexpr float SecondsToNotice = 0.8f;

    void Begin() { since = Clock::GameTime(); }
    bool IsNoticed() const { return Clock::GameTime() - since > SecondsToNotice; }
    // Who taps on and on has not looked yet; after so long he means it. A window is harder to overlook than a price
    // beside the finger, so that slower taps count there.
    static constexpr float HurriedGap = 0.65f, HurriedGapAtWindow = 0.45f;
    bool TakesTap(float hurriedGap = HurriedGap) const
    {
        return TakesTapAfter(Clock::GameTime() - since, hurriedGap);
    }
    static bool TakesTapAfter(float seconds, float hurriedGap)
    {
        constexpr float LongestHurry = 3;
        return seconds > (Input::SinceTouchBefore() < hurriedGap ? LongestHurry : SecondsToNotice);
    }

private:
    float since = -std::numeric_limits<float>::infinity();
};
