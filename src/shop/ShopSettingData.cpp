#include "shop/ShopSettingData.h"

#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/LocalizationManager.h"
#include "shop/purchases/PurchaseSetting.h"

void ShopSettingData::Load()
{
    Instance = RuntimeLoad<ShopSettingData>();
}

std::string ShopSettingData::PackageItem::GetPriceString() const
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(purchaseCode);
    return product ? product->priceStr : "";
}

float ShopSettingData::PackageItem::GetPrice() const
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(purchaseCode);
    return product ? product->price : 0;
}

std::string ShopSettingData::PackageItem::GetItemName() const
{
    return LocalizationManager::GetLocalizationStr(localizationKey);
}

int ShopSettingData::PackageItem::GetBuyCount() const
{
    return DB::GetInt("BuyCount" + localizationKey);
}

bool ShopSettingData::PackageItem::LimitCheck() const
{
    return buyCount != 0 && GetBuyCount() >= buyCount;
}
