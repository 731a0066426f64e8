#pragma once

#include "board/MergeTask.h"
#include "board/Position.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"

// What the rules call of the screen around the board: the order strip, the item bar, the board's menu,
// pop-ups and the tutorial. This one does nothing and has no tutorial; the game's derives from it.
class MergeScreen {
public:
    virtual ~MergeScreen() = default;

    // The world point under a point of the screen.
    virtual Vec2 ScreenToWorld(Vec2 screen) const { return screen; }

    // Order strip.
    virtual void OnTaskAdd(const TaskItemPtr& order) { }
    // Takes an order's card away.
    virtual void OnTaskRemoveRefreshTask(int orderId) { }
    // An item handed in flies to its card: from a board cell, or from the bag. The flight of the item that
    // completes the order is the last one: the rewards follow it, then the card goes.
    virtual void PlayCollect(
        int collectIndex, const TaskItemPtr& order, Position from, bool fromBag, bool isLast)
    {
    }
    virtual void TrySortFinishedItem() { }
    virtual void RefreshGiftBtn() { }
    virtual void RefreshBuildBtn() { }

    // Item bar and board menu.
    // Shows what a cell's item can do now.
    virtual void ShowInItemBar(Position cell) { }
    virtual void RefreshBasketBoard() { }
    // An item went into the bag or the container store by itself: the bag button shows it.
    virtual void OnPushToBag() { }
    virtual void SetBagImg() { }
    // A producer flies into a basket, from a board cell or from the bag.
    virtual void FlyToBasket(int mergeId, Position from, bool fromBag, Position basket, Action onComplete)
    {
        onComplete();
    }

    // Pop-ups.
    virtual bool HasPop() const { return false; }
    virtual void PopGetMoreHeart() { }
    virtual void PopBoosterTip() { }
    virtual void ShowTextTips(const std::string& text, float seconds) { }
    // A question with two answers. Closing it in another way is a no.
    virtual void Ask(const std::string& title, const std::string& text, Action onYes, Action onNo) { onNo(); }
    // `isFirst`: the first producer of its chain, otherwise a better one.
    virtual void PopNewContainer(int groupId, int level, bool isFirst) { }

    // Tutorial.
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
