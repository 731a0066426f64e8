/*
 * Maps the share of time that has passed to the share of the way covered. Only the In shapes have
 * formulas of their own; Out and InOut are mirrored from them, while elastic, bounce and flash
 * stand apart. Back and elastic shapes leave the range from 0 to 1 on their way.
 */
#include "engine/animation/Ease.h"

#include <cmath>

namespace {
constexpr float Overshoot = 1.70158f;

float In(Ease ease, float t)
{
    switch (ease) {
    case Ease::InQuad:
        return t * t;
    case Ease::InCubic:
        return t * t * t;
    case Ease::InSine:
        return 1 - std::cos(t * Pi / 2);
    case Ease::InBack:
        return t * t * ((Overshoot + 1) * t - Overshoot);
    default:
        return t;
    }
}

float Out(Ease in, float t)
{
    // The In shape turned around: OutQuad at 0.25 is 1 - 0.75 * 0.75 = 0.4375.
    return 1 - In(in, 1 - t);
}
float InOut(Ease in, float t)
{
    // Two half-size copies that meet at 0.5: InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
    return t < 0.5f ? In(in, 2 * t) / 2 : 1 - In(in, 2 - 2 * t) / 2;
}

// Falls on the target and bounces up three times, each lower than the one before.
float Bounce(float t)
{
    constexpr float Fall = 7.5625f, Unit = 1 / 2.75f;
    if (t < Unit)
        return Fall * t * t;
    // Each bounce is the same parabola, moved so that it meets 1 where the pieces join.
    const float middle = t < 2 * Unit ? 1.5f * Unit : t < 2.5f * Unit ? 2.25f * Unit : 2.625f * Unit;
    const float top = t < 2 * Unit ? 0.75f : t < 2.5f * Unit ? 0.9375f : 0.984375f;
    return Fall * (t - middle) * (t - middle) + top;
}

float Elastic(float t)
{
    return std::pow(2.f, -10 * t) * std::sin((t - 0.075f) * 2 * Pi / 0.3f) + 1;
}
}

float Eased(Ease ease, float share)
{
    // The formulas only come near the two ends.
    if (share <= 0 || share >= 1)
        return Clamp01(share);
    switch (ease) {
    case Ease::OutQuad:
        return Out(Ease::InQuad, share);
    case Ease::InOutQuad:
        return InOut(Ease::InQuad, share);
    case Ease::OutCubic:
        return Out(Ease::InCubic, share);
    case Ease::InOutCubic:
        return InOut(Ease::InCubic, share);
    case Ease::OutSine:
        return Out(Ease::InSine, share);
    case Ease::InOutSine:
        return InOut(Ease::InSine, share);
    case Ease::OutBack:
        return Out(Ease::InBack, share);
    case Ease::InOutBack:
        return InOut(Ease::InBack, share);
    case Ease::OutElastic:
        return Elastic(share);
    case Ease::OutBounce:
        return Bounce(share);
    case Ease::Flash:
        return 1 - std::pow(1 - share, 5.f);
    default:
        // The In shapes arrive here; a value that In does not list comes out linear.
        return In(ease, share);
    }
}
