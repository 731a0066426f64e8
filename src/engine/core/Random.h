#pragma once

#include <cstdint>

// The game's one source of chance. Seeded, it repeats itself.
namespace Random {
void Seed(std::uint64_t seed);
// From `from` up to, but not including, `to`; `from` when the range is empty.
int Range(int from, int to);
// Both ends included.
float Range(float from, float to);
// 0 up to, but not including, 1.
double Value();
std::uint64_t Bits();
}
