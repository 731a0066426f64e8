#pragma once

#include "engine/core/Object.h"

#include <string_view>
#include <vector>

class Node;
class UIAgileObject;

// The parts of the home screen that fly in and out, each by its own pair of animations. While one is away its
// scale is 0. To turn them round, whatever moves jumps to its end first.
class HudGroups {
public:
    explicit HudGroups(const Node& hud);

    void Show();
    void Hide();
    bool IsMoving() const { return moving > 0; }

private:
    struct Group {
        Ref<UIAgileObject> object;
        std::string_view show, hide; // animations
    };
    void EndMovement() const;
    void Play(const Group& group, bool isShown);

    std::vector<Group> groups;
    int moving = 0;
};
