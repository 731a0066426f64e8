#pragma once

#include "board_view/UIMergeTask.h"

// The piggy bank in the row of orders: how full it is, and the way to its window.
class UIMergeTask::UIPiggyBankItem {
public:
    UIPiggyBankItem(UIMergeTask& window, Node* newSlot);

    Node* Transform() const { return slot; }
    void Refresh();

    // Diamonds fall into it. While the player has scrolled it away, it shows itself in `stage` instead, and
    // `putBack` runs afterwards. The completion always runs, at once when it is there already.
    void PlayEffect(Node* stage, Action putBack, Action onComplete);

private:
    static void Pop();
    void ShowProgress(float share);
    void FillUp();
    bool IsVisiable() const;
    void PlayDiamonds(Action onComplete);

    Ref<Node> slot, p1;
    Ref<Button> btn;
    Ref<Image> progress, pigImg;
    Ref<Text> progressText;
    bool playingAgile = false;
};
