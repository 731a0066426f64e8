#include "home/hud/HudShopBoard.h"

#include "common_ui/RemindDotManager.h"
#include "economy/DailyRewardManager.h"
#include "engine/core/Clock.h"
#include "home/HudManager.h"
#include "shop/FlashSalesManager.h"
#include "ui/UIWindow.h"

HudShopBoard::HudShopBoard(Node* newBoard, Node* newDot)
    : HudBoard(newBoard)
    , shopView(board->FindDeep("UIShopView"),
          [this](Button* button, Action action) {
              HudManager::AddClickEvent(button, [this, action = std::move(action)] { Click(action); });
          })
    , shopDot(newDot)
{
    FlashSalesManager::Reload(); // of this run's save
}

// A double tap buys once, as in a window.
void HudShopBoard::Click(const Action& action)
{
    if (Clock::GameTime() - lastClickTime < UIWindow::ClickGap)
        return;
    lastClickTime = Clock::GameTime();
    action();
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
