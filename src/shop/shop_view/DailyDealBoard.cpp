#include "shop/shop_view/DailyDealBoard.h"

UIShopView::DailyDealBoard::DailyDealBoard(Node* newBoard, const AddClick&)
    : board(newBoard)
{
}

void UIShopView::DailyDealBoard::Refresh() { }
void UIShopView::DailyDealBoard::Update() { }
