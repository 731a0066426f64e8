#include "shop/shop_view/DiamondGroup.h"

UIShopView::DiamondGroup::DiamondGroup(Node* newBoard, const AddClick&)
    : board(newBoard)
{
}
