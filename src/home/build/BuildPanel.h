#pragma once

#include "engine/core/Object.h"

#include <string_view>

class Node;

// A part of a screen that comes and goes with an animation. It may turn round on its way.
class BuildPanel {
public:
    BuildPanel(Node* newPanel, std::string_view newShow, std::string_view newHide);

    void SetShown(bool shows);
    void HideAtOnce();
    bool IsShown() const { return isShown; }

private:
    Ref<Node> panel;
    std::string_view show, hide; // agiles
    bool isShown = false;
};
