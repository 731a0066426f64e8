#pragma once

#include <algorithm>

template <class Range, class T> bool Contains(const Range& range, const T& value)
{
    return std::ranges::find(range, value) != std::ranges::end(range);
}
