#pragma once

#include "engine/core/Object.h"
#include "home/RoomData.h"

#include <array>

class Image;
class Node;
class Text;

// The styles of a piece of furniture side by side. The one that is chosen is seen in the room at once.
class StyleSelector {
public:
    static constexpr int StyleCount = 3;

    explicit StyleSelector(Node* panel);

    // `exp` is what a new piece has brought; 0 shows nothing.
    void Open(const FurnitureData& newPiece, int styleInUse, int exp);
    void Close() { chosen = None; }
    bool IsOpen() const { return chosen != None; }
    void Choose(int index);

    const FurnitureData::Item& Chosen() const;
    const FurnitureData::Item& InUse() const;
    Node* ExpIcon() const { return expIcon; }

private:
    static constexpr int None = -1;
    void Refresh() const;

    struct FurnitureItem {
        Ref<Node> slot;
        Ref<Image> frame, picture;
    };
    std::array<FurnitureItem, StyleCount> items;
    Ref<Node> expBoard, expIcon;
    Ref<Text> expText;

    const FurnitureData* piece = nullptr;
    int inUse = 1; // a style's id
    int chosen = None; // its place among the piece's styles
};
