#pragma once

#include "shop/purchases/PurchaseSetting.h"

// Which players are offered the cheaper variants of products.
struct DiscountSettingData : QVSetting {
    static inline LoadedSetting<DiscountSettingData> Instance;
    static void Load();

    int noPurchaseDay = 1; // days without a purchase, for players who buy often
    int purchaseCountLimit = 0; // so many purchases make a player one who buys often
    int unpaidUserDay = 10; // days without a purchase, for the others

    // The cheaper variant, or the product itself when it has none. Null for an unknown code.
    static const PurchaseSetting::PurchaseItem* GetPurchaseItem(int purchaseCode);
    // Its price as the store writes it.
    static std::string GetStorePurchaseString(int purchaseCode);

    JSON_FIELDS_DERIVED(DiscountSettingData, QVSetting, noPurchaseDay, purchaseCountLimit, unpaidUserDay)
};
