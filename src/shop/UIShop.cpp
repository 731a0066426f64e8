#include "shop/UIShop.h"

#include "economy_windows/UIResPanel.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/UIStarterGift.h"
#include "ui/StateUI.h"

void UIShop::OnCreate()
{
    shopView = std::make_unique<UIShopView>(Find<Node>("UIShopView"),
        [this](Button* button, Action action) { AddClickEvent(button, std::move(action)); });
}

void UIShop::OnPreShow()
{
    shopView->Refresh();
    if (!std::exchange(isCovered, false))
        SetTop();
    UIShopView::OnShowPage();
    UIWindowManager::Instance()->Get<UIResPanel>().Transform()->SetAsLastSibling(); // it stays in sight
}

void UIShop::OnPreHide()
{
    isCovered = UIWindowManager::Instance()->IsCovered(*this);
}

void UIShop::OnShowOver()
{
    std::exchange(onShowOver, nullptr)();
}

void UIShop::OnBackKey()
{
    if (StartGiftManager::CanBuy() && !StartGiftManager::PopedToday())
        CurrentUI().PopSub<UIStarterGift>();
    else
        UIPopUp::OnBackKey();
}
