#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"

#include <array>
#include <string_view>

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

// A room as it is seen: its background, what moves in it, and the furniture, each piece in its layer. What
// lies in the custom layer brings a sorting order of its own, to go between the others, which are 1 to 30.
class RoomStage {
public:
    static constexpr int LayerCount = 30; // of furniture, and as many pieces at most

    explicit RoomStage(Node* newRoom); // the node that it fills

    void ShowRoom(const RoomData& data); // empty, and fitted to the screen
    void ShowFurniture(const FurnitureData& furniture, const ViewData& view, FurnitureChange change = {});
    void HideFurniture(int furnitureId);
    void Clear();
    void PlayFurnitureCompleteEffect(Action onFinish);

private:
    struct Slot {
        Ref<Node> object;
        Ref<Node> oldObject; // goes once the new one has grown
        void Clear();
    };
    Slot* FindSlot(int furnitureId); // null, with a logged line, for an id that no piece may have
    Node* MakeCustomObject(const ViewData& view, std::string_view name) const;
    Node* MakeFurniture(const FurnitureData& furniture, const ViewData& view, std::string_view name) const;
    void Grow(Node* object, Node* oldObject, const FurnitureChange& change) const;

    Ref<Node> room, background, customLayer, effectLayer;
    std::array<Ref<Node>, LayerCount> layers;
    std::array<Slot, LayerCount> slots; // by the ids of the pieces, from 1
};
