/*
 * Computes lists of points along a quadratic Bézier curve or around a circle, from the arguments
 * alone.
 */
#include "ui/BezierUtils.h"

#include <algorithm>
#include <cstdlib>

std::vector<Vec3> BezierUtils::GetBeizerList(
    Vec3 startPoint, Vec3 controlPoint, Vec3 endPoint, int segmentNum)
{
    std::vector<Vec3> points;
    for (int i = 1; i <= segmentNum; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(segmentNum);
        // Blends along both legs, then between the results. From (0,0) over (1,2) to (2,0) in 2
        // segments, t = 0.5 gives (0.5,1) and (1.5,1), hence (1,1); t = 1 gives the end.
        points.push_back(Lerp(Lerp(startPoint, controlPoint, t), Lerp(controlPoint, endPoint, t), t));
    }
    return points;
}

std::vector<Vec3> BezierUtils::GetCirclePoint(
    Vec2 localPos, float defaultAngle, float circleDir, float r, int circleCount, Vec3& circlePoint)
{
    const float start = 360 - defaultAngle;
    const auto onCircle = [&](float degrees) {
        const float angle = degrees * DegreesToRadians;
        return Vec3 { std::cos(angle), std::sin(angle) } * (circleDir * r);
    };
    // The centre is placed so that the first point falls on `localPos`. With angle 0, radius 5 and
    // `localPos` (10,0) it is (5,0) for direction 1 and (15,0) for -1.
    circlePoint = Vec3 { localPos } - onCircle(start);

    std::vector<Vec3> points;
    for (int degrees = 0; degrees <= std::abs(circleCount) * 360; degrees += 10)
        points.push_back(circlePoint + onCircle(start + static_cast<float>(degrees)));
    // The angles always grow, which is counter-clockwise; reversing makes it clockwise. Whole
    // turns start and end at the same place, so the list still begins at `localPos`.
    if (circleDir < 0)
        std::ranges::reverse(points);
    return points;
}
