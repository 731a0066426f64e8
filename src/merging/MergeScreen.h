#pragma once

#include "engine/core/Action.h"
#include "engine/core/Math.h"
#include "merging/MergeReward.h"
#include "merging/Position.h"

class Node;

// What the rules and the view of a board call of the screen around it: camera, item bar, pop-ups and lessons.
// This one does nothing and has no lessons.
class MergeScreen {
public:
    virtual ~MergeScreen() = default;

    // The node that all boards lie under, and the world point under a point of the screen.
    virtual Node* BoardRoot() const { return nullptr; }
    virtual Vec2 ScreenToWorld(Vec2 screen) const { return screen; }

    // All windows around the board. The home's own buttons go when they come.
    virtual void ShowWindows() { }
    virtual void HideWindows(bool showHud) { }

    // Item bar.
    // Selects a cell, or nothing when it lies off the board.
    virtual void SetSelectPos(Position cell, bool hideBoard) { }
    // Shows what a cell's item can do now.
    virtual void ShowInItemBar(Position cell) { }

    // Resource bar: rewards fly there from a cell of the given row.
    virtual void PlayCollectEffect(
        Node* from, MergeReward::RewardType type, int count, Action onAllComplete, int row)
    {
        onAllComplete();
    }

    // Pop-ups.
    virtual bool HasPop() const { return false; }
    virtual bool TakesTouches() const { return !HasPop(); }
    virtual void PopGetMoreHeart() { }
    virtual void ShowTextTips(const std::string& text, float seconds = 2) { }
    // `isFirst`: the first producer of its chain, otherwise a better one.
    virtual void PopNewContainer(int groupId, int level, bool isFirst) { }

    // Lessons.
    // The one thing that a running step waits for; the board refuses the rest.
    enum class FtueStep {
        None,
        WaitingMerge,
        DragItemToBag,
        WaitingClick, // a tap elsewhere
        WaitingSelectMergeItem,
        WaittingGenerate,
        WaitingDoubleClickItem,
        WaitingSelectBagGrid
    };

    virtual bool IsFtueRunning() const { return false; }
    virtual bool IsFinishedFtue(int id) const { return false; }
    virtual FtueStep GetFtueStep() const { return FtueStep::None; }
    // Whether the step's action may begin on this cell, with this item, and for a merge end on this cell.
    virtual bool CanFtueTouch(Position cell) const { return true; }
    virtual bool CanFtueTouchItem(int mergeId) const { return true; }
    virtual bool CanFtueMergeTo(Position cell) const { return true; }
    // The player did it.
    virtual void OnFtueStepDone() { }
};
