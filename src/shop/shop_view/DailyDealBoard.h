#pragma once

#include "shop/UIShopView.h"

// The presents of the day.
class UIShopView::DailyDealBoard {
public:
    DailyDealBoard(Node* newBoard, const AddClick& addClick);

    void Refresh();
    void Update(); // every frame

private:
    Ref<Node> board;
};
