#include "shop/PurchaseManager.h"

#include "shop/PurchaseSetting.h"

std::string PurchaseManager::GetStorePurchaseString(int code) const
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(code);
    return product ? product->priceStr : "not found";
}

std::string PurchaseManager::GetStoreBeforeDiscountString(int code, float) const
{
    return GetStorePurchaseString(code);
}
