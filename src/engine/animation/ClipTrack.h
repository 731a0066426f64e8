#pragma once

#include "engine/core/Object.h"

#include <functional>
#include <string_view>

class Node;

// What a track of an animation clip changes on a node.
struct ClipTarget {
    Ref<Object> object; // null when the node has nothing of this kind
    std::function<void(float)> set;
};

// Finds what a property's name stands for: "x", "scale", "alpha"…
ClipTarget FindClipTarget(Node& node, std::string_view property);
