#pragma once

#include "board/MergeTask.h"
#include "board_view/UIMergeTask.h"

class Image;
class Text;

// Something that an order pays: a picture and a number.
class UIMergeTask::UIRewardItem {
public:
    UIRewardItem(UIMergeTask& ownStrip, Node* ownSlot);

    void Show(const MergeReward& reward, MergeTask::TaskType order);
    void Hide();
    // It flies to its counter or, as an item, into the gift button. The player has it already.
    void PlayReward(const MergeReward& reward, Action onComplete) const;

private:
    UIMergeTask& strip;
    Ref<Node> slot;
    Ref<Image> imageIcon;
    Ref<Text> textCount;
};
