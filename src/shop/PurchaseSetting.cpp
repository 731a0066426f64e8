#include "shop/PurchaseSetting.h"

#include <algorithm>

const PurchaseSetting::PurchaseItem* PurchaseSetting::GetPurchaseItem(int code) const
{
    const auto found = std::ranges::find(GooglePlay, code, &PurchaseItem::code);
    return found == GooglePlay.end() ? nullptr : &*found;
}
