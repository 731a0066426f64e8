#pragma once

#include "board/MergeTask.h"
#include "merging/MergeScreen.h"

// What only the main board has around it: the order strip, its menu with the bag button, and more pop-ups.
class MainBoardScreen : public virtual MergeScreen {
public:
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
    // Buttons that the player may be pointed to; null while they are not there.
    virtual Node* GiftButton() const { return nullptr; }
    virtual Node* FinishedTaskButton() const { return nullptr; } // of the first order that can be handed in
    virtual Node* BuildButton() const { return nullptr; }
    virtual Node* RoomButton() const { return nullptr; }

    // Item bar and board menu.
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
    virtual void PopBoosterTip() { }
    // A question with two answers. Closing it in another way is a no.
    virtual void Ask(const std::string& title, const std::string& text, Action onYes, Action onNo) { onNo(); }
    // A chain retired with this producer; the next one begins with the other. Afterwards the reward batch,
    // which holds its first items, is to be shown.
    virtual void PopDisusedChain(int groupId, int level, int newGroupId, int newLevel) { }
};
