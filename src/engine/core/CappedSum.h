#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

// The sum, as far as a number goes: a damaged save or a wrong letter may hold any amount.
constexpr int CappedSum(int a, int b)
{
    using Limits = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<std::int64_t>(std::int64_t { a } + b, Limits::min(), Limits::max()));
}
