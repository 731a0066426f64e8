#pragma once

#include "sdk/outside/AppStore.h"
#include "shop/purchases/PurchaseOrder.h"

// Talks to the store, and starts it, again and again if need be.
class StoreIAP final : private AppStore::Listener {
public:
    enum class PurchaseApiState { None, Initing, InitSuccess, InitFailue };

    static bool HasStore(); // there are devices without one
    void InitPurchase(); // unless it is being started
    PurchaseApiState GetInitState() const { return apiState; }
    void Update(); // every frame

    static void Purchase(const PurchaseOrder& order);
    static bool IsAsking(); // the player is looking at the store's own screen
    static void Confirm(const std::string& transactionId);
    static void Restore(Callback<bool> onRestore);

    // As the store writes it; blank while it does not tell.
    std::string GetPurchasePrice(const std::string& productId) const;
    std::string GetCurrencyCode(const std::string& productId) const;

    Callback<PurchaseApiState> onInitComplete; // the first time it is known
    Callback<const AppStore::Purchase&>
        onPaid; // also long after the purchase, and again until it is confirmed
    Callback<const std::string&, PurchaseOrder::OrderState> onFailed; // with the order's id

private:
    void OnInitialized() override;
    void OnInitializeFailed(const std::string& reason) override;
    void OnPurchased(const AppStore::Purchase& purchase) override;
    void OnPurchaseFailed(const std::string& payload, AppStore::Failure reason) override;

    void OnInitComplete(PurchaseApiState state);

    PurchaseApiState apiState = PurchaseApiState::None;
    float lastInitTime = 0;
};
