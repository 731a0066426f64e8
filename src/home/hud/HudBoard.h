#pragma once

#include "engine/scene/Node.h"

// Base of the home screen's pages. HudManager makes each once, from its part of the template, and tells it
// what happens. A page wires its buttons with HudManager::AddClickEvent.
class HudBoard {
public:
    explicit HudBoard(Node* newBoard)
        : board(newBoard)
    {
    }
    HudBoard(const HudBoard&) = delete;
    virtual ~HudBoard() = default;

    bool IsSeen() const { return board->IsActive(); }

    virtual void Refresh() { } // looks again at what there is to show
    virtual void OnUpdate() { } // every frame while it is the current page
    virtual void OnEnter() { Refresh(); } // the player has turned to it
    virtual void OnLeave() { } // or away
    // The home screen comes or goes with this page in front.
    virtual void OnHudShow() { }
    virtual void OnHudHide() { }

protected:
    Ref<Node> board;
};
