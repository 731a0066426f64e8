#pragma once

#include "shop/UIShopView.h"
#include "ui/UIPopUp.h"

// The shop as a window, for the board.
class UIShop final : public UIPopUp {
public:
    void SetShowOver(Action callback) { onShowOver = std::move(callback); } // once, when it is next there
    void SetTop() { shopView->SetTop(); }

private:
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;
    void OnUpdate() override { shopView->Update(); }

    std::unique_ptr<UIShopView> shopView;
    Action onShowOver;
};
