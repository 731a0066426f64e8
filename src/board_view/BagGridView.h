#pragma once

#include "merging/Position.h"
#include "merging/view/BlockView.h"

// A cell of the bag with its lock, and with its price once it can be opened.
class BagGridView final : public Object {
public:
    // As for blocks, but that a lock at rest lies below all items.
    enum class BagGridOrder : int { Low = 0, Normal = 10, Medium = 50, High = 100, FTUE = 200 };

    BagGridView(Position bagCell, Node* parent);
    ~BagGridView() override;

    void Refresh();
    void PlayUnlockAnim();
    void PlayLockShake();
    void SetSortingOrder(BagGridOrder order, bool endFtue = false);
    BagGridOrder GetSortingOrder() const;
    Vec3 GetPos() const; // in the world
    Node* GetTrans() const { return transform; }

private:
    const Position cell;
    Ref<Node> transform, lockTrans;
    Ref<SpriteRenderer> icon, lockIcon;
    Ref<Text> price;
    Ref<SortingGroup> sortingGroup;
};
