#pragma once

#include "shop/UIShopView.h"

// The gift for new players.
class UIShopView::NoviceBoard {
public:
    NoviceBoard(Node* newBoard, const AddClick& addClick);

    void SetActive(bool isActive) { board->SetActive(isActive); }

private:
    Ref<Node> board;
};
