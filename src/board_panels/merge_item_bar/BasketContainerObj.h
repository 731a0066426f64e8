#pragma once

#include "board_panels/UIMergeItemBar.h"

// A producer in the selected basket, with its refills or the time until it gives again.
class UIMergeItemBar::BasketContainerObj {
public:
    BasketContainerObj(Node* slot, UIMergeItemBar& bar, int slotIndex);

    void SetActive(bool isActive) { trans->SetActive(isActive); }
    void SetSelectActive(bool isActive) { selectFrame->SetActive(isActive); }
    void Refresh(const UserMergeData::MergeItem& producer);
    void Update(const UserMergeData::MergeItem& producer); // every frame

private:
    // What the slot shows.
    struct Shown {
        int id = -1;
        int refills = 0;
        bool isEmpty = false;
        bool operator==(const Shown&) const = default;
    };
    void ShowCoolDown(const UserMergeData::MergeItem& producer);

    Ref<Node> trans, cdTrans, addTrans, selectFrame, cdArrow;
    Ref<Image> icon, cdIcon;
    Ref<Text> cdText, addText;
    Shown shown;
    Ticks shownSecond = 0;
};
