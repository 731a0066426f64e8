#pragma once

#include "engine/scene/Node.h"

// What only nodes with a rectangle have.
struct Node::RectBox {
    RectLayout layout;
    Rect local; // worked out with the node's place
};
