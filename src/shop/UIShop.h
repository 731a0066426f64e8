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
    void OnPreHide() override;
    void OnUpdate() override { shopView->Update(); }
    void OnBackKey() override; // once a day, the starter gift comes before the way out

    std::unique_ptr<UIShopView> shopView;
    Action onShowOver;
    bool isCovered = false; // by a window that leads back here
};
