#pragma once

#include "engine/core/Json.h"

#include <vector>

// A value over time: cubic pieces between keys, each with the slope before and after it.
struct CurveKey {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;
    JSON_FIELDS(CurveKey, time, value, inTangent, outTangent)
};

struct Curve {
    std::vector<CurveKey> keys;
    JSON_FIELDS(Curve, keys)

    // Before the first and after the last key, their values hold. Without keys it is the identity.
    float At(float time) const;
    float Area() const; // below it, from the first to the last key
    float Duration() const { return keys.empty() ? 0 : keys.back().time; }
    static Curve Linear();
};
