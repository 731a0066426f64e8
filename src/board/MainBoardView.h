#pragma once

#include "merging/MergeView.h"

class BagGridView;

// What only the main board has to show: the bag, which is its other face, the reward queue and baskets.
class MainBoardView : public virtual MergeView {
public:
    virtual void OpenMergeBag(Action onComplete) { onComplete(); }
    virtual void CloseMergeBag(Action onComplete) { onComplete(); }
    virtual void RefreshBag() { }
    virtual void RefreshBag(Position cell) { }
    virtual void MoveBagBlock(Position cell, Vec2 touch) { }
    virtual void ResetSelectBagBlock(Position cell) { }
    virtual void ExchangeBagBlock(Position from, Position to) { }
    virtual void UpdateBagBlockCd(Position cell, Ticks remaining) { }
    virtual bool IsInBagBtnArea(Vec3 touch) { return false; }
    virtual void OnPushToBag(bool success, Position to) { } // moved between board and bag, or no room
    virtual void PlayUnlockBag(Position cell, bool success) { } // paid: open now, or more is owed
    virtual BagGridView* GetBagGridView(Position cell) { return nullptr; }

    virtual void RefreshRewardItems() { } // the reward queue changed
    virtual void AddItemToMergeArea(int mergeId, Position to) { } // out of the reward queue
    virtual void PlayChangeContainerBagItem(Position cell) { } // a basket shows another producer
};
