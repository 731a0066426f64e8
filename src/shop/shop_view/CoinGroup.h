#pragma once

#include "shop/ShopSettingData.h"
#include "shop/UIShopView.h"

// Coins for diamonds.
class UIShopView::CoinGroup {
public:
    CoinGroup(Node* newBoard, const AddClick& addClick);

private:
    static void Buy(const Node& place, const ShopSettingData::CoinItem& row);
};
