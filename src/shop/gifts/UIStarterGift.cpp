#include "shop/gifts/UIStarterGift.h"

#include "common_ui/WindowSurroundings.h"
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
    // Its time may run out, but nobody loses it while he pays for it.
    if (StartGiftManager::Closed() && State() == UIWindowState::Show && !WindowSurroundings::AwaitsAnswer())
        OnBackKey();
}
