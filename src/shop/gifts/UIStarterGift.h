#pragma once

#include "shop/shop_view/StarterGiftBoard.h"
#include "ui/UIPopUp.h"

// The starter gift, outside the shop.
class UIStarterGift final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;

    std::unique_ptr<UIShopView::StarterGiftBoard> board;
};
