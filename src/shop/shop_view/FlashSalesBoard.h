#pragma once

#include "shop/UIShopView.h"

// The shelf of flash sales: pays for an item and sends it to the board.
class UIShopView::FlashSalesBoard {
public:
    FlashSalesBoard(Node* newBoard, const AddClick& addClick);

    void RefreshView(); // the shelf was filled anew
    void Update(); // every frame

private:
    Ref<Node> board;
};
