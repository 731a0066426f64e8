#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"

#include <string>
#include <string_view>

class Image;
class Node;
class Text;

// The way to decorating: how far the room is, how many pieces the player's stars pay for, or that a new room
// waits.
class BuildBtn {
public:
    explicit BuildBtn(Node* newButton);

    void Refresh();
    // The bar fills up to what is built. Who has finished the room gets a moment to see it full.
    void PlayProgress(bool finishRoom, Action onComplete);

private:
    void Click();
    void ShowProgress(float share, const std::string& count);
    void ShowNewRoom();
    // With a blank text it is the button for furnishing.
    void ShowFinishText(std::string_view textKey);

    Ref<Node> button, newRoomEffect, buildText, progressBar, redDot;
    Ref<Text> finishText, progressText;
    Ref<Image> progress;
};
