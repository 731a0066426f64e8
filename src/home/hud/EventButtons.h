#pragma once

#include "engine/core/Object.h"

#include <vector>

class Node;

// The buttons at both sides of the home screen: one for each event and offer, seen while that is open.
class EventButtons {
public:
    explicit EventButtons(const Node& board);

    void Refresh() const;

private:
    struct Kind;
    static const std::vector<Kind>& Kinds();

    std::vector<Ref<Node>> buttons; // as the kinds
};
