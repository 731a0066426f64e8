#pragma once

#include "engine/core/Math.h"

class Node;

// Decides by the way that a finger has gone whether it turns the page or scrolls a list on it, never both.
class ScrollViewPageDragger {
public:
    ScrollViewPageDragger() = delete;

    // The view that follows the finger from now on; null while there is none, or the way is too short to tell.
    static Node* FindView(Node* touched, Vec2 way);
};
