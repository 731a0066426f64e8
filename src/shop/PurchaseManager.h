#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "shop/PurchaseOrder.h"

#include <functional>
#include <string>

// Purchases with money: the way to the store and back. Offers are bought with ShopManager::Buy.
class PurchaseManager {
public:
    using PurchaseOrder = ::PurchaseOrder;

    void Prepare() { } // at the game's start
    void Load() { isStarted = true; } // starts the store
    bool IsStarted() const { return isStarted; }
    void Update() { } // every frame

    // --- Prices, as the player's store writes them ---
    std::string GetStorePurchaseString(int code) const;
    // What it would cost without the discount: the price divided by `discount`.
    std::string GetStoreBeforeDiscountString(int code, float discount) const;

    // --- What the player has bought on this device ---
    float TotalPurchase() const { return 0; } // dollars spent
    float TotalPayByConfigPrice() const { return 0; } // the same at the prices of the settings
    int PurchaseCount() const { return 0; }
    Ticks LastPurchaseTime() const { return 0; } // local; 0 for never
    // The first purchase came soon after the player did.
    bool IsEarlyPurchaseUser() const { return false; }

    Event<const PurchaseOrder&> OnAfterBuySuccess;
    Event<const PurchaseOrder&, const std::string&> OnBuyAnalytics; // however it ended, with the receipt

    // --- How the game gives what was bought ---
    std::function<void(PurchaseOrder&)> OnRefillOrder; // finds the goods of an order that lacks them
    std::function<bool(const PurchaseOrder&)> OnGive; // to the player; false when there is nothing to give
    std::function<void(const PurchaseOrder&)> OnSupplement; // shows what came without its buyer
    std::function<bool()> m_supplementCondition; // orders are given only while this holds

private:
    bool isStarted = false;
};
