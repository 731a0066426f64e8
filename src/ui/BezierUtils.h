#pragma once

#include "engine/core/Math.h"

#include <vector>

// Points along curves, for animations that follow them.
namespace BezierUtils {
// The start is not among them; the last one is the end.
std::vector<Vec3> GetBeizerList(Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint, int segmentNum);

// Points every 10 degrees of a circle that begins and ends at `localPos`, and its centre. The direction is 1
// for counter-clockwise and -1 for clockwise.
std::vector<Vec3> GetCirclePoint(
    Vec2 localPos, float defaultAngle, float circleDir, float r, int circleCount, Vec3& circlePoint);
}
