#include "shop/gifts/UIStarterGift.h"

#include "shop/gifts/StartGiftManager.h"
#include "shop/purchases/UIWaitting.h"
#include "ui/StateUI.h"

void UIStarterGift::OnCreate()
{
    board = std::make_unique<UIShopView::StarterGiftBoard>(
        Transform(), [this](Button* button, Action action) { AddClickEvent(button, std::move(action)); });
}

void UIStarterGift::OnPreShow()
{
    StartGiftManager::OnPopTipWindow();
    board->Refresh();
}

void UIStarterGift::OnUpdate()
{
    board->Update();
    // Its time may run out, but nobody loses it while he pays for it.
    if (StartGiftManager::Closed() && State() == UIWindowState::Show && !CurrentUI().IsActive<UIWaitting>())
        OnBackKey();
}
