#include "shop/shop_view/FlashSalesBoard.h"

UIShopView::FlashSalesBoard::FlashSalesBoard(Node* newBoard, const AddClick&)
    : board(newBoard)
{
}

void UIShopView::FlashSalesBoard::RefreshView() { }
void UIShopView::FlashSalesBoard::Update() { }
