#pragma once

#include "engine/core/Math.h"

#include <vector>

// A smooth way through points (Catmull-Rom), walked at even speed.
class Path {
public:
    explicit Path(std::vector<Vec3> through);
    Vec3 At(float share) const;

private:
    Vec3 OnPiece(std::size_t piece, float t) const;

    std::vector<Vec3> points; // with one more before the first and one after the last
    std::vector<float> lengths; // of the way up to each of the samples
};
