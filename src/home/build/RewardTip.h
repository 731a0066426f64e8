#pragma once

#include "engine/core/Object.h"

#include <vector>

class Node;

// Tells what the room brings when it is finished.
class RewardTip {
public:
    explicit RewardTip(Node* newBoard);

    void Show();
    void Hide();

private:
    Ref<Node> board, content;
    std::vector<Ref<Node>> items;
};
