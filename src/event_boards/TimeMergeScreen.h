#pragma once

#include "engine/core/Action.h"
#include "merging/MergeScreen.h"

// What the rules of the timed game call of the screen around its board.
class TimeMergeScreen : public virtual MergeScreen {
public:
    // The game starts, or goes on for so long, when this window has been closed.
    virtual void PopStart() { }
    virtual void PopAddTime(float seconds) { }
    // The time is up: more of it is offered. Or all has been won.
    virtual void PopTimeUp() { }
    virtual void PopWin() { }

    virtual void OnCollectFlyEnd() { } // points and task have changed
    virtual Vec3 GetCollectPos(int slot) const { return {}; } // of the task, in the world of the board
    virtual void OnCollected(int slot) { } // an item has arrived there
    virtual void LockResources(bool isLocked) { } // the resource bar opens no windows
    virtual void ShowRewards(Action onComplete) { onComplete(); } // those that the player has just been given
    virtual bool IsShowingRewards() const { return false; } // these or others, such as a late purchase
};
