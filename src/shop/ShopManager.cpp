#include "shop/ShopManager.h"

#include "common_ui/UIGameTips.h"

void ShopManager::Buy(const Offer&, Action)
{
    UIGameTips::ShowLocalizationTips("UI_ComingSoon", 2);
}

void ShopManager::BuyItem(const ShopSettingData::DiamondItem&, Action onGiven)
{
    Buy({}, std::move(onGiven));
}

void ShopManager::BuyItem(const ShopSettingData::PackageItem&, const std::string&, Action onGiven)
{
    Buy({}, std::move(onGiven));
}

void ShopManager::OnRefillOrder(PurchaseOrder&) { }
bool ShopManager::Give(const PurchaseOrder&)
{
    return false;
}
void ShopManager::OnSupplement(const PurchaseOrder&) { }
