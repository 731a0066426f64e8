#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

class Button;
class Image;
class Node;
class Text;
struct FurnitureData;

// The button over a piece of furniture: to build it or, once it stands, to choose another of its styles.
class BuildIcon {
public:
    enum class BuildIconState {
        Build,
        Select,
        Lock // others come first
    };

    explicit BuildIcon(Node* newIcon);

    void SetValue(BuildIconState newState, const FurnitureData& newPiece);
    void Hide();
    // Stays over its piece, wherever the camera looks, but keeps away from what lies around the room.
    void FollowRoom(const Node& room) const;

    Button* GetButton() const;
    BuildIconState State() const { return state; }
    const FurnitureData& Piece() const { return *piece; }
    Vec3 FlagPosition() const; // of its price

private:
    void ShowPrice() const;

    Ref<Node> icon, flag;
    Ref<Image> picture;
    Ref<Text> cost;
    Ref<Node> effect, effectCircle; // while he can pay for it
    BuildIconState state = BuildIconState::Lock;
    const FurnitureData* piece = nullptr;
};
