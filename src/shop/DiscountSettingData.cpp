/*
 * Finds the cheaper variant of a product by a fixed offset between their codes and asks the store
 * for its price text. PurchaseSetting has to be loaded before either lookup, because its Instance
 * is dereferenced without a check.
 */
#include "shop/DiscountSettingData.h"

#include "engine/core/JsonRecords.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr int DiscountedCode = 1000; // added to a product's code
}

void DiscountSettingData::Load()
{
    Instance = RuntimeLoad<DiscountSettingData>();
}

const PurchaseSetting::PurchaseItem* DiscountSettingData::GetPurchaseItem(int purchaseCode)
{
    const PurchaseSetting& products = *PurchaseSetting::Instance;
    // For code 12 this tries 1012 first and then 12 itself, so a product without a variant needs
    // no special entry.
    const auto* discounted = products.GetPurchaseItem(purchaseCode + DiscountedCode);
    return discounted ? discounted : products.GetPurchaseItem(purchaseCode);
}

std::string DiscountSettingData::GetStorePurchaseString(int purchaseCode)
{
    const auto* product = GetPurchaseItem(purchaseCode);
    // A code that is in neither place goes to the store as it is.
    return QuillvanePlugin::purchase.GetStorePurchaseString(product ? product->code : purchaseCode);
}
