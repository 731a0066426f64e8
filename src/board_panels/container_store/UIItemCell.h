#pragma once

#include "board_panels/UIContainerStore.h"

class ClipPlayer;
class Image;
class Text;

// A producer's place in the store.
class UIContainerStore::UIItemCell {
public:
    UIItemCell(UIContainerStore& store, Node* cell);

    void Show(int group);

private:
    void Refresh();
    void ShowReward();
    void TellState();

    void OpenChain() const;
    void PutIn();
    void TakeOut();
    void ClaimReward();

    int groupId = -1;
    Ref<Image> imageIcon, imageReward;
    Ref<Node> imageUnknow, buttonTip, imageNew, buttonIn, buttonOut, buttonReward;
    Ref<ClipPlayer> rewardAnim;
    Ref<Text> textName, textState;
};
