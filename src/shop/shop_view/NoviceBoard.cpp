#include "shop/shop_view/NoviceBoard.h"

UIShopView::NoviceBoard::NoviceBoard(Node* newBoard, const AddClick&)
    : board(newBoard)
{
}
