#pragma once

#include "engine/core/Action.h"
#include "merging/MergeScreen.h"

// What the rules of a sub game call of the screen around its board.
class SubGameScreen : public virtual MergeScreen {
public:
    virtual void RefreshCollect() { } // what is there of the goal
    virtual Vec3 GetCollectPos(int index) const { return {}; } // in the world of the board
    virtual void OnCollected(int index) { } // an item has arrived there
    virtual void PopWin() { }
    virtual bool CanPopUnasked() const { return true; }
    virtual void PopEventEnd() { }
    virtual void ShowRewards(Action onComplete) { onComplete(); } // those that the player has just been given
};
