#include "engine/widgets/ImageForCollider.h"

#include "engine/scene/Fields.h"

bool ImageForCollider::Contains(Vec2 local) const
{
    bool isInside = false;
    for (std::size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
        const Vec2 a = points[i], b = points[before];
        if ((a.y > local.y) != (b.y > local.y) && local.x < a.x + (b.x - a.x) * (local.y - a.y) / (b.y - a.y))
            isInside = !isInside;
    }
    return isInside;
}

void ImageForCollider::Describe(Fields& field)
{
    field("points", points);
}
