#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

#include <vector>

class AlphaGroup;
class Camera;
class Drawable;
class Node;
class Painter;

// All that can be seen in the scene, in the order in which it is drawn. The order is kept until the tree or a
// sorting order changes.
class DrawOrder {
public:
    // Draws what the camera sees. Answers how many components that were.
    int Draw(const Camera& camera, Painter& painter);
    // To be called once a frame before the first camera draws.
    void Update();
    // A sorting order is another one now.
    static void Changed();

private:
    // What the alpha groups and masks around a component do to it. The first one does nothing.
    struct Surroundings {
        std::size_t parent = 0;
        const AlphaGroup* alphaGroup = nullptr;
        const Node* mask = nullptr;
        float alpha = 1;
        Rect clip;
    };
    struct Item {
        Drawable* drawable;
        std::size_t surroundings;
    };
    // One or several items that keep together when their surroundings are sorted.
    struct Block {
        int order;
        std::size_t first, count; // in `sorted`
    };

    void Collect(const Node& node, std::size_t surroundings);
    void AddBlock(int order, const Item& item);
    // Sorts the blocks from this one on and makes them one.
    void Join(std::size_t firstBlock, int order);

    std::vector<Surroundings> surroundings;
    std::vector<Item> items;
    std::vector<Block> blocks;
    std::vector<Item> joined;
    unsigned treeVersion = 0;
    unsigned orderVersion = 0;
    bool isNew = true;
};
