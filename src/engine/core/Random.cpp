/*
 * Draws all its numbers from one shared generator; the same seed and order of calls give the same
 * sequence.
 */
#include "engine/core/Random.h"

#include <random>

namespace Random {
namespace {
std::mt19937_64 generator { std::random_device {}() };
}

void Seed(std::uint64_t seed)
{
    generator.seed(seed);
}
std::uint64_t Bits()
{
    return generator();
}
double Value()
{
    // Keeps 53 bits, as many as a double holds exactly, so the result stays below 1.
    return static_cast<double>(generator() >> 11) * 0x1.0p-53;
}

int Range(int from, int to)
{
    if (to <= from)
        return from;
    // Widened so that the span cannot overflow. `to` is left out: 1 to 4 gives 1, 2 or 3.
    auto span = static_cast<std::uint64_t>(static_cast<std::int64_t>(to) - from);
    return static_cast<int>(from + static_cast<std::int64_t>(generator() % span));
}

float Range(float from, float to)
{
    // The 24 bits are divided by their largest value, so the share can reach 1 as well as 0.
    return from + (to - from) * (static_cast<float>(generator() >> 40) / static_cast<float>((1 << 24) - 1));
}
}
