#include "shop/shop_view/CoinGroup.h"

UIShopView::CoinGroup::CoinGroup(Node* newBoard, const AddClick&)
    : board(newBoard)
{
}
