#include "shop/UINoviceGift.h"

#include "shop/ShopSettingData.h"
#include "shop/shop_view/Goods.h"
#include "shop/shop_view/NoviceBoard.h"

void UINoviceGift::OnCreate()
{
    AddClickEvent("BuyBtn", [] { UIShopView::NoviceBoard::Buy("NoviceGiftInHud"); });
}

void UINoviceGift::OnPreShow()
{
    const auto& gift = ShopSettingData::Instance->noviceGiftItem;
    ShowGoods(*Transform(), gift.contents.mergeRewards);
    ShowPrice(*Transform(), gift.purchaseCode);
}
