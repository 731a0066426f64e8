#pragma once

#include "engine/core/Random.h"

#include <utility>
#include <vector>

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

// Every order is equally likely.
template <class T> void Shuffle(std::vector<T>& items)
{
    for (int i = static_cast<int>(items.size()) - 1; i > 0; --i)
        std::swap(items[i], items[Range(0, i + 1)]);
}
}
