#pragma once

#include "shop/UIShopView.h"

// The ticket of the battle pass, as long as it can be had.
class UIShopView::BattlePassBoard {
public:
    BattlePassBoard(Node* newBoard, const AddClick& addClick);

    // Its pictures come with the battle pass.
    void SetActive(bool isActive);

private:
    Ref<Node> board;
};
