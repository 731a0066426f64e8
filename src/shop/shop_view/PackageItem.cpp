#include "shop/shop_view/PackageItem.h"

UIShopView::PackageItem::PackageItem(Node* newRow, const Package& newPackage, const AddClick&)
    : row(newRow)
    , package(&newPackage)
{
}

void UIShopView::PackageItem::SetShopItem(const Package& newPackage)
{
    package = &newPackage;
}
