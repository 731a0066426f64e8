#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"

#include <functional>
#include <string>

// Purchases with money. There is no store at present.
class PurchaseManager {
public:
    // One purchase, from its start to what it gives.
    struct PurchaseOrder {
        enum class OrderState { None, Waiting, Complete, Cancel, Error };
        OrderState state = OrderState::None;
        std::string title;
        float price = 0; // dollars
    };

    void Prepare() { } // at the game's start
    void Load() { } // starts the store
    void Update() { } // every frame

    float TotalPurchase() const { return 0; } // dollars spent
    float TotalPayByConfigPrice() const { return 0; } // the same at the prices of the settings
    int PurchaseCount() const { return 0; }
    Ticks LastPurchaseTime() const { return 0; } // local; 0 for never
    // The first purchase came soon after the player did.
    bool IsEarlyPurchaseUser() const { return false; }
    std::string GetStorePurchaseString(int code) const; // the price as the store writes it

    Event<const PurchaseOrder&> OnSupplement; // paid earlier, but not yet given
    Event<const PurchaseOrder&> OnRefillOrder;
    Event<const PurchaseOrder&> OnAfterBuySuccess;
    Event<const PurchaseOrder&, const std::string&> OnBuyAnalytics; // however it ended, with the receipt
    std::function<bool()> m_supplementCondition; // an order is supplemented only while this holds
};
