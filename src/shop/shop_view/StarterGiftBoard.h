#pragma once

#include "shop/UIShopView.h"

// The starter gift, as long as it is offered.
class UIShopView::StarterGiftBoard {
public:
    StarterGiftBoard(Node* newBoard, const AddClick& addClick);

    void SetActive(bool isActive) { board->SetActive(isActive); }
    void Update(); // every frame

private:
    Ref<Node> board;
};
