#include "shop/gifts/UINoviceGift.h"

#include "shop/ShopSettingData.h"
#include "shop/shop_view/Goods.h"
#include "shop/shop_view/NoviceBoard.h"

void UINoviceGift::OnCreate()
{
    // The present takes the window's place: there is only one.
    AddClickEvent("BuyBtn", [] { UIShopView::NoviceBoard::Buy("NoviceGiftInHud", WindowMode::Pop); });
}

void UINoviceGift::OnPreShow()
{
    const auto& gift = ShopSettingData::Instance->noviceGiftItem;
    ShowGoods(*Transform(), gift.contents.mergeRewards);
    ShowPrice(*Transform(), gift.purchaseCode);
}
