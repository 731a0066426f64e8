#include "home/hud/HudShopBoard.h"

#include "common_ui/RemindDotManager.h"
#include "economy/DailyRewardManager.h"
#include "home/HudManager.h"
#include "shop/FlashSalesManager.h"

HudShopBoard::HudShopBoard(Node* newBoard, Node* newDot)
    : HudBoard(newBoard)
    , shopView(board->FindDeep("UIShopView"),
          [](Button* button, Action action) { HudManager::AddClickEvent(button, std::move(action)); })
    , shopDot(newDot)
{
    FlashSalesManager::Reload(); // of this run's save
}

void HudShopBoard::Refresh()
{
    shopView.Refresh();
    RefreshDot();
}

void HudShopBoard::OnEnter()
{
    Refresh();
    shopView.SetTop();
    UIShopView::OnShowPage();
}

void HudShopBoard::RefreshDot()
{
    RemindDotManager::Instance()->Show(
        shopDot, DailyRewardManager::IsActive() ? DailyRewardManager::GetRedDotCount() : 0);
}
