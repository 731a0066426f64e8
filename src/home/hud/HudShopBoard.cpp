#include "home/hud/HudShopBoard.h"

#include "economy/DailyRewardManager.h"
#include "engine/text/Text.h"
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
    shopView.SetTop();
    UIShopView::OnShowPage();
    RefreshDot();
}

void HudShopBoard::RefreshDot()
{
    const int presents = DailyRewardManager::GetRedDotCount();
    shopDot->SetActive(presents > 0 && DailyRewardManager::IsActive());
    shopDot->FindDeep("TextShopDot")->Get<Text>()->SetValue(std::to_string(presents));
}
