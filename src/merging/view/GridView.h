#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

#include <string_view>

class Node;
class SpriteRenderer;

// A floor tile of a board.
class GridView {
public:
    GridView(Node* parent, Vec3 place, Vec3 scale);
    ~GridView();
    GridView(const GridView&) = delete;

    void SetSprite(std::string_view sprite);
    void SetActive(bool isActive); // its picture; others may use its place
    Vec3 GetPos() const; // in the world
    Node* GetTrans() const { return transform; }

private:
    Ref<Node> transform;
    Ref<SpriteRenderer> floor;
};
