#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

#include <vector>

// Narrows the touches that the pictures of its node take to a polygon; others fall through to what lies
// behind.
class ImageForCollider final : public Component {
public:
    bool Contains(Vec2 local) const;
    void Describe(Fields& field) override;

private:
    std::vector<Vec2> points; // in the node's space
};
