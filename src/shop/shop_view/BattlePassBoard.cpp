#include "shop/shop_view/BattlePassBoard.h"

#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/UIBattlePassTicket.h"
#include "framework/AppExtensions.h"
#include "shop/shop_view/Goods.h"
#include "ui/StateUI.h"

using AppExtensions::FindComponent;

UIShopView::BattlePassBoard::BattlePassBoard(Node* newBoard, const AddClick& addClick)
    : board(newBoard)
{
    addClick(FindComponent<Button>(board, "BuyBtn"), [] { CurrentUI().PopSub<UIBattlePassTicket>(); });
}

void UIShopView::BattlePassBoard::SetActive(bool isActive)
{
    board->SetActive(isActive);
    if (!isActive)
        return;
    AppExtensions::SetSprite(FindComponent<Image>(board, "PackageIcon"), "a_pass_ticket");
    ShowPrice(*board, BattlePassManager::PurchaseCode);
}
