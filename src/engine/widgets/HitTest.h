#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class Graphic;
class Node;

// The top-most widget's picture at a point of the screen that takes touches, or null. It looks in the order
// of drawing, and minds masks and alpha groups. Boards and rooms are no widgets.
Graphic* TouchedGraphic(Vec2 screen);

// A point of the screen in a node's own space, as the camera that shows the node sees it.
Vec2 ScreenToLocal(const Node& node, Vec2 screen);

// Narrows the touches that the pictures of its node take to a polygon; others fall through to what lies
// behind.
class HitPolygon final : public Component {
public:
    bool Contains(Vec2 local) const;
    void Describe(Fields& field) override;

private:
    std::vector<Vec2> points; // in the node's space
};
