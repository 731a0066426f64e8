#pragma once

#include "engine/core/Clock.h"
#include "engine/input/Input.h"

#include <limits>

// Something that has come up under busy fingers: no tap is meant for it before the player can have noticed it.
class Novelty {
public:
    static constexpr float SecondsToNotice = 0.8f;

    Novelty() = default;
    explicit Novelty(float start)
        : since(start)
    {
    }
    void Begin() { since = Clock::GameTime(); }
    bool IsNoticed() const { return Clock::GameTime() - since > SecondsToNotice; }
    // Who has tapped on and on since then, without such a pause, has not looked yet. After so long he means it.
    bool TakesTap(float pause = 0.45f) const
    {
        constexpr float LongestHurry = 3;
        return IsNoticed()
            && (Input::LongestPauseSince(since) > pause || Clock::GameTime() - since > LongestHurry);
    }

private:
    float since = -std::numeric_limits<float>::infinity();
};
