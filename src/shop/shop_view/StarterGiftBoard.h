#pragma once

#include "shop/UIShopView.h"

// The starter gift, as long as it is offered.
class UIShopView::StarterGiftBoard {
public:
    StarterGiftBoard(Node* newBoard, const AddClick& addClick);

    void SetActive(bool isActive) { board->SetActive(isActive); }
    void Refresh(); // its price may have changed
    void Update(); // every second

private:
    Ref<Node> board;
};
