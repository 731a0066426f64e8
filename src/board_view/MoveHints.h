#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "merging/Position.h"

#include <deque>
#include <utility>

class MergeViewNormal;
class Node;

// Points out a move when the player has done nothing for a while. The kinds of hints are tried from the most
// useful down, one a frame; each offers its moves one at a time.
class MoveHints final : public Object {
public:
    enum class HelpPriority : int {
        Min, // all have been tried
        Resource, // collect a resource of the top level
        ClickContainer,
        ClickGift,
        MergeItem,
        ClickTaskContainer, // a producer of what an order wants
        MergeContainer,
        ClickUITaskGift, // take an item out of the reward queue
        FinishTask,
        CanBuild,
        UnlockRoom,
        Max
    };

    explicit MoveHints(const MergeViewNormal& boardView)
        : view(boardView)
    {
    }
    ~MoveHints() override { EndLife(); }

    void ProcessHelp(); // each frame in which the player does nothing
    void ResetHelpTime() { helpTime = 0; }
    void ResetHelpPos(); // the board has changed
    static void HideHelp();

    bool IsPlaying() const { return playingHelp; }

private:
    using Move = std::pair<Position, Position>; // a tap stays in its cell

    // True when the kind has a move to offer, whether or not its items are still there.
    bool Check(HelpPriority kind);
    bool CheckMoves(HelpPriority kind);
    static std::deque<Move> FindMoves(HelpPriority kind);
    static const Node* FindButton(HelpPriority kind);

    void PlayClickFinger(const Node& button);
    void PlayDoubleClickFinger(Position cell);
    void PlayDragFinger(Position from, Position to);
    void PlayBlockHelp(Position from, Position to, const Action& onComplete);
    Action BeginHelp(); // answers what ends it

    const MergeViewNormal& view;
    float helpTime = 0; // seconds since the player did something
    HelpPriority curHelp = HelpPriority::Max; // to be checked next
    std::deque<Move> moves; // that it has still to offer
    bool playingHelp = false;
    Ref<const Node> pointedAt; // the button below the finger
    Vec3 pointedPlace;
};
