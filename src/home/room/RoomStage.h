#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"

class Node;
struct FurnitureData;
struct RoomData;
struct ViewData;

// How a piece of furniture takes its new look: at once, unless it grows into it.
struct FurnitureChange {
    bool refreshBase = false; // what stands there before it is built lies below the rest of its layer
    bool withAgile = false; // it grows; what stood there goes when it has
    bool withParticle = false; // in a cloud of dust
    float delay = 0; // seconds
    Action onComplete; // once it has grown
};

// A room as it is seen: its background, what moves in it, and the furniture, each piece in its layer.
class RoomStage {
public:
    explicit RoomStage(Node* newRoom); // the node that it fills

    void ShowRoom(const RoomData& data); // empty, and fitted to the screen
    void ShowFurniture(const FurnitureData& furniture, const ViewData& view, FurnitureChange change = {});
    void HideFurniture(int furnitureId);
    void Clear();
    void PlayFurnitureCompleteEffect(Action onFinish);

private:
    Ref<Node> room;
};
