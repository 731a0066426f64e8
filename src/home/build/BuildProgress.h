#pragma once

#include "engine/core/Action.h"
#include "engine/core/Object.h"

class Image;
class Node;
class Text;

// How far the room is, and the box with what it brings when it is finished.
class BuildProgress {
public:
    explicit BuildProgress(Node* board);

    void Refresh();
    void FillTo(float share, float seconds, Action onFinish);
    void ShowComplete();
    Node* Package() const { return package; }

private:
    Ref<Image> bar;
    Ref<Text> label;
    Ref<Node> package, head;
};
