#pragma once

#include "engine/core/Object.h"

#include <vector>

class Node;

// Cells of a list that are out of use. They wait, hidden, to be shown again.
class LoopScrollCellPool {
public:
    // Copies of `cell` are ready from now on; they wait below `idleParent`, or beside `cell` without one.
    void Prefill(const Node* cell, int count, Node* idleParent = nullptr);
    Node* CreateObject(const Node* cell); // the one that came last, or a new copy
    void FreeToPool(Node* cell);

private:
    Ref<Node> parent;
    std::vector<Ref<Node>> idle;
};
