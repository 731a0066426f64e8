#pragma once

#include "engine/core/Object.h"

#include <memory>
#include <vector>

class Node;

// Brings the pictures of hidden objects to the graphics card while the player looks at others, so that a screen
// that opens for the first time has most of its own there.
class Foresight {
public:
    void Update(); // every frame

private:
    void BeginToLook();
    void Add(const std::vector<std::unique_ptr<Node>>& nodes);

    std::vector<Ref<Node>> toVisit; // the next one last; their children follow them
    int frames = 0; // since the last look began
    // What the scene and the card were like then.
    unsigned treeVersion = 0, departures = 0;
};
