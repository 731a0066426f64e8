#include "shop/shop_view/StarterGiftBoard.h"

UIShopView::StarterGiftBoard::StarterGiftBoard(Node* newBoard, const AddClick&)
    : board(newBoard)
{
}

void UIShopView::StarterGiftBoard::Update() { }
