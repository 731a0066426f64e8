#pragma once

#include "shop/ShopSettingData.h"
#include "shop/UIShopView.h"

// Diamonds for money.
class UIShopView::DiamondGroup {
public:
    DiamondGroup(Node* newBoard, const AddClick& addClick);

    void Refresh(); // the prices or the language may have changed

private:
    using Row = ShopSettingData::DiamondItem;

    static void ShowExtra(const Node& place, const Row& row);
    static void Buy(const Node& place, const Row& row);

    Ref<Node> board;
};
