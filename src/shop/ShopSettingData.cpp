#include "shop/ShopSettingData.h"

#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/LocalizationManager.h"
#include "shop/purchases/PurchaseSetting.h"

static constexpr const char* BuyCountKey = "BuyCount"; // and the package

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
    return DB::GetInt(BuyCountKey + localizationKey);
}

void ShopSettingData::PackageItem::CountPurchase() const
{
    DB::SetInt(BuyCountKey + localizationKey, GetBuyCount() + 1);
}

bool ShopSettingData::PackageItem::LimitCheck() const
{
    return buyCount != 0 && GetBuyCount() >= buyCount;
}
