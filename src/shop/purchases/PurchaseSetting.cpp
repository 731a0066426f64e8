/*
 * Completes the product ids with the game's package name and finds products by code or id. Lookups
 * return pointers into GooglePlay, valid while that list is unchanged.
 */
#include "shop/purchases/PurchaseSetting.h"

#include "sdk/QuillvanePluginSetting.h"

#include <algorithm>

void PurchaseSetting::OnRuntimeLoadComplete()
{
    constexpr std::string_view Package = "{Package}";
    // With package "com.game", "{Package}.gems" becomes "com.game.gems". This must happen before
    // the store is given the ids.
    for (PurchaseItem& item : GooglePlay)
        if (const std::size_t at = item.purchaseId.find(Package); at != std::string::npos)
            item.purchaseId.replace(at, Package.size(), QuillvanePluginSetting::GetPackageName());
}

const PurchaseSetting::PurchaseItem* PurchaseSetting::GetPurchaseItem(int code) const
{
    const auto found = std::ranges::find(GooglePlay, code, &PurchaseItem::code);
    return found == GooglePlay.end() ? nullptr : &*found;
}

const PurchaseSetting::PurchaseItem* PurchaseSetting::GetPurchaseItem(std::string_view purchaseId) const
{
    const auto found = std::ranges::find(GooglePlay, purchaseId, &PurchaseItem::purchaseId);
    return found == GooglePlay.end() ? nullptr : &*found;
}
