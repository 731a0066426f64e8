#include "shop/gifts/UIStarterGift.h"

#include "shop/gifts/StartGiftManager.h"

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
    if (StartGiftManager::Closed() && State() == UIWindowState::Show) // its time has run out meanwhile
        OnBackKey();
}
