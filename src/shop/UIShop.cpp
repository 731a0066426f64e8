#include "shop/UIShop.h"

void UIShop::OnCreate()
{
    shopView = std::make_unique<UIShopView>(Find<Node>("UIShopView"),
        [this](Button* button, Action action) { AddClickEvent(button, std::move(action)); });
}

void UIShop::OnPreShow()
{
    shopView->Refresh();
    UIShopView::OnShowPage();
}

void UIShop::OnShowOver()
{
    std::exchange(onShowOver, nullptr)();
}
