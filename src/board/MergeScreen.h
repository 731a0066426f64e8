#pragma once

#include "board/MergeTask.h"
#include "board/Position.h"
#include "engine/core/Action.h"
#include "engine/core/Math.h"

class Node;

// What the rules and the view of the board call of the screen around it: the order strip, the item bar, the
// board's menu, pop-ups and the tutorial. This one does nothing and has no tutorial; the game's derives from
// it.
class MergeScreen {
public:
    virtual ~MergeScreen() = default;

    // The world point under a point of the screen.
    virtual Vec2 ScreenToWorld(Vec2 screen) const { return screen; }

    // All windows around the board, with the balloon. The home's own buttons go when they come.
    virtual void ShowWindows() { }
    virtual void HideWindows(bool showHud) { }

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
    virtual void RefreshCar() { } // the truck with the side order, and its board
    virtual void HideCar() { }
    virtual void RefreshBuildBtn() { }
    // An item of the reward queue flies from the gift button to a place on the board.
    virtual void OnAddRewardToMergeArea(int mergeId, Vec3 to, Action onArrive) { onArrive(); }
    // Where an order's card, or the truck, shows a wanted item, and what happens when one has flown there.
    virtual Vec3 GetCollectPosition(const MergeTask::TaskItem& order, int collectIndex) const { return {}; }
    virtual void OnCollectFlyEnd(const MergeTask::TaskItem& order) { }
    // Buttons that the player may be pointed to; null while they are not there.
    virtual Node* GiftButton() const { return nullptr; }
    virtual Node* FinishedTaskButton() const { return nullptr; } // of the first order that can be handed in
    virtual Node* BuildButton() const { return nullptr; }
    virtual Node* RoomButton() const { return nullptr; }

    // Resource bar: rewards fly there from a cell of the given row.
    virtual void PlayCollectEffect(
        Node* from, MergeReward::RewardType type, int count, Action onAllComplete, int row)
    {
        onAllComplete();
    }

    // Item bar and board menu.
    // Selects a cell, or nothing when it lies off the board.
    virtual void SetSelectPos(Position cell, bool hideBoard) { }
    // Shows what a cell's item can do now.
    virtual void ShowInItemBar(Position cell) { }
    virtual void RefreshBasketBoard() { }
    // An item went into the bag or the container store by itself: the bag button shows it.
    virtual void OnPushToBag() { }
    virtual void OnBagFull() { } // an item was refused
    virtual void OnAreaFull() { } // the bag offers itself
    virtual void OnAreaNotFull() { }
    virtual Node* BagButton() const { return nullptr; }
    // Points of the battle pass fly from a cell to the item bar.
    virtual void OnCollectBP(Node* from, Position cell) { }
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
    // A chain retired with this producer; the next one begins with the other. Afterwards the reward batch,
    // which holds its first items, is to be shown.
    virtual void PopDisusedChain(int groupId, int level, int newGroupId, int newLevel) { }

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
