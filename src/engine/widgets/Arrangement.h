#pragma once

#include "engine/core/Math.h"

#include <vector>

class LayoutGroup;
class Node;

// The arithmetic of layouts: how large things want to be and where groups put them. It works along one axis
// at a time, widths first, because a text's height follows from its width.
class Arrangement {
public:
    enum Axis { Horizontal, Vertical };

    // Sizes and places everything at and below a node.
    static void Apply(Node& node);
    static float PreferredSize(const LayoutGroup& group, Axis axis);
    // Whether a node's size or its children's places are worked out here.
    static bool IsLaidOut(const Node& node);

private:
    static void Apply(Node& node, Axis axis);
    static void PlaceChildren(const LayoutGroup& group, Axis axis);
    static void PlaceAlong(const LayoutGroup& group, Axis axis);
    static void PlaceAcross(const LayoutGroup& group, Axis axis);
    static void PlaceInGrid(const LayoutGroup& group, Axis axis);
    static float SizeInGroup(const LayoutGroup& group, const Node& child, Axis axis);
    static float GridSize(const LayoutGroup& group, Axis axis);
    static int GridColumns(const LayoutGroup& group);
};
