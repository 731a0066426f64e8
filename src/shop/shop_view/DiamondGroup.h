#pragma once

#include "shop/UIShopView.h"

// Diamonds for money.
class UIShopView::DiamondGroup {
public:
    DiamondGroup(Node* newBoard, const AddClick& addClick);

private:
    Ref<Node> board;
};
