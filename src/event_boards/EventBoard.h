#pragma once

#include "merging/MergeBoard.h"

// The board of an event's game, which is played in place of the main one. GameManagers owns it from its opening
// until it has faded out.
class EventBoard : public MergeBoard {
public:
    bool IsLeaving() const { return isLeaving; } // the player goes back to the home screen
    bool IsGone() const { return isGone; } // and has arrived: nobody sees it any more

protected:
    using MergeBoard::MergeBoard;
    void Leave();

private:
    bool isLeaving = false, isGone = false;
};
