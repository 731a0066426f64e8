#pragma once

#include "shop/UIShopView.h"

// Coins for diamonds.
class UIShopView::CoinGroup {
public:
    CoinGroup(Node* newBoard, const AddClick& addClick);

private:
    Ref<Node> board;
};
