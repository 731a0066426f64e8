#include "shop/UIEnergyGift.h"

#include "engine/text/Text.h"
#include "shop/EnergyGiftManager.h"
#include "shop/EnergyGiftSettingData.h"
#include "shop/OfferDay.h"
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
