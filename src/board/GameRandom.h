#pragma once

#include "engine/core/Random.h"

// Chance as the board's rules and data draw it.
namespace GameRandom {
// From `min` up to, but not including, `max`.
inline int Range(int min, int max)
{
    return Random::Range(min, max);
}
// 0 to 9999.
inline int Next()
{
    return Range(0, 10000);
}
// Both ends included.
inline float Next(float min, float max)
{
    return Random::Range(min, max);
}
}
