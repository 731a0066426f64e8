/*
 * Evaluates curves made of cubic Hermite pieces; the keys must be in order of time.
 */
#include "engine/animation/Curve.h"

#include <algorithm>

float Curve::At(float time) const
{
    if (keys.empty())
        return time;
    if (time <= keys.front().time)
        return keys.front().value;
    if (time >= keys.back().time)
        return keys.back().value;
    // The returns above leave only times strictly between two keys, so both neighbours exist and
    // the length is above 0.
    auto after = std::upper_bound(
        keys.begin(), keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    const CurveKey& from = *(after - 1);
    const CurveKey& to = *after;
    const float length = to.time - from.time;
    const float t = (time - from.time) / length;
    const float t2 = t * t, t3 = t2 * t;
    // Slopes are per unit of time while t runs from 0 to 1, hence the factor `length`.
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.outTangent
        + (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.inTangent;
}

float Curve::Area() const
{
    float area = 0;
    for (std::size_t i = 1; i < keys.size(); ++i) {
        const CurveKey &from = keys[i - 1], &to = keys[i];
        const float length = to.time - from.time;
        // The exact integral of one piece: Linear gives 1 * (0 + 1 + 0) / 2 = 0.5.
        area += length * (from.value + to.value + length / 6 * (from.outTangent - to.inTangent)) / 2;
    }
    return area;
}

Curve Curve::Linear()
{
    return { { { 0, 0, 1, 1 }, { 1, 1, 1, 1 } } };
}
