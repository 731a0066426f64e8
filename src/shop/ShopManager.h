#pragma once

#include "shop/PurchaseManager.h"

// Gives the player what he has bought.
class ShopManager {
public:
    ShopManager() = delete;

    static void OnSupplement(const PurchaseManager::PurchaseOrder& order) { }
    static void OnRefillOrder(const PurchaseManager::PurchaseOrder& order) { }
};
