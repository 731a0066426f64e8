#include "shop/gifts/UIEnergyGift.h"

#include "engine/text/Text.h"
#include "shop/gifts/EnergyGiftManager.h"
#include "shop/gifts/EnergyGiftSettingData.h"
#include "shop/gifts/OfferDay.h"
#include "shop/shop_view/Goods.h"

void UIEnergyGift::OnCreate()
{
    AddClickEvent("BuyBtn", EnergyGiftManager::Buy);
}

void UIEnergyGift::OnPreShow()
{
    const int limit = EnergyGiftSettingData::Instance->perdayLimit;
    Find<Text>("AvailableText")->SetValue(LeftToday(limit - EnergyGiftManager::BuyCount(), limit));
    ShowGoods(*Transform(), EnergyGiftManager::Goods());
    ShowPrice(*Transform(), EnergyGiftSettingData::Instance->purchaseId);
}

void UIEnergyGift::OnUpdate()
{
    Find<Text>("TimeText")->SetValue(EnergyGiftManager::GetTimeStr());
}
