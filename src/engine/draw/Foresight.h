#pragma once

#include "engine/draw/Texture.h"

#include <vector>

class Node;

// Brings the pictures of hidden objects to the graphics card while the player looks at others, so that a screen
// that opens for the first time has most of its own there.
class Foresight {
public:
    void Update(); // every frame

private:
    void Look(const Node& node, bool isHidden);

    std::vector<Ref<Texture>> waiting;
    int frames = 0;
    unsigned treeVersion = 0; // of the scene that was looked at last
};
