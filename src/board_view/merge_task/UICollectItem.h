#pragma once

#include "board/MergeTask.h"
#include "board_view/UIMergeTask.h"

class ClipPlayer;
class Image;

// An item that an order wants, with a tick when the player has it. A tap tells how it is made.
class UIMergeTask::UICollectItem {
public:
    UICollectItem(UIMergeTask& ownStrip, Node* ownSlot);

    void RefreshView(const MergeTask::CollectItem& wanted, bool isThere, MergeTask::TaskType order);
    void Hide();
    Vec3 GetIconPos() const;
    void OnCollectFlyEnd(); // the order was hit

private:
    void RefreshFlashSale(bool finished);
    void OnClick();

    UIMergeTask& strip;
    Ref<Node> slot;
    Ref<Image> imageBg, imageIcon;
    Ref<Button> button;
    Ref<ClipPlayer> anim;
    Ref<Node> effect, frame, finishIcon, flashSaleIcon;
    int mergeId = -1;
};
