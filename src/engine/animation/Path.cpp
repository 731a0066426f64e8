#include "engine/animation/Path.h"

#include <algorithm>

namespace {
constexpr std::size_t SamplesPerPiece = 10;
}

Path::Path(std::vector<Vec3> through)
    : points(std::move(through))
{
    points.insert(
        points.begin(), points[0] + (points[0] - points[std::min<std::size_t>(1, points.size() - 1)]));
    const std::size_t last = points.size() - 1;
    points.push_back(points[last] + (points[last] - points[last - 1]));

    lengths.push_back(0);
    for (std::size_t piece = 0; piece + 3 < points.size(); ++piece)
        for (std::size_t i = 0; i < SamplesPerPiece; ++i) {
            const float t = static_cast<float>(i) / SamplesPerPiece;
            lengths.push_back(
                lengths.back() + (OnPiece(piece, t + 1.f / SamplesPerPiece) - OnPiece(piece, t)).Length());
        }
}

Vec3 Path::At(float share) const
{
    if (share <= 0 || lengths.back() == 0)
        return points[1];
    if (share >= 1)
        return points[points.size() - 2];
    const float way = share * lengths.back();
    const auto after = std::upper_bound(lengths.begin(), lengths.end() - 1, way);
    const auto sample = static_cast<std::size_t>(after - lengths.begin()) - 1;
    const float within = (way - lengths[sample]) / (lengths[sample + 1] - lengths[sample]);
    return OnPiece(
        sample / SamplesPerPiece, (static_cast<float>(sample % SamplesPerPiece) + within) / SamplesPerPiece);
}

// From the piece's first point (t = 0) to its second (t = 1).
Vec3 Path::OnPiece(std::size_t piece, float t) const
{
    const Vec3 before = points[piece], from = points[piece + 1], to = points[piece + 2],
               after = points[piece + 3];
    return (from * 2 + (to - before) * t + (before * 2 - from * 5 + to * 4 - after) * (t * t)
               + (from * 3 - before - to * 3 + after) * (t * t * t))
        * 0.5f;
}
