#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"
#include "shop/purchases/PaidOrders.h"
#include "shop/purchases/PurchaseJournal.h"
#include "shop/purchases/StoreIAP.h"

#include <functional>
#include <memory>
#include <string>

// Purchases with money: the way to the store and back. Offers are bought with ShopManager::Buy.
//
// Who has paid gets his goods once, whatever ends the game meanwhile. Goods and the store's transaction enter
// the save in one write, so the save always tells what it has. Whatever paid order it lacks is given; the
// store hears of it once that save is on the disk. And because a save can be damaged, or give way to one from
// the cloud, each order stays among those that were paid for.
class PurchaseManager {
public:
    using PurchaseOrder = ::PurchaseOrder;
    using OrderState = PurchaseOrder::OrderState;
    using OnEnd = Callback<const PurchaseOrder&>;

    PurchaseManager();
    ~PurchaseManager();
    PurchaseManager& operator=(PurchaseManager&&) noexcept;

    void Prepare(); // at the game's start
    void Load(); // starts the store
    bool IsStarted() const { return isStarted; }
    void Update(); // every frame

    // `onEnd` is called once. The goods of a complete order are the player's already; one that is still
    // waiting will be given when the store has answered.
    void Buy(const PurchaseOrder& order, OnEnd onEnd);
    void Buy(int purchaseCode, const std::string& purchaseSource, OnEnd onEnd); // a product without goods
    // The player has asked for it, or paid, and the goods may still come: he should not pay twice.
    bool IsOnTheWay(const std::string& purchaseId);

    // --- Subscriptions (Subscriptions.cpp) ---
    // With this device, or with the account that has signed in.
    bool IsSubscribe() const;
    // Asks the store for what the player owns for good. True when it could be asked.
    void Restore(Callback<bool> onRestore);

    // --- Prices, as the player's store writes them (Prices.cpp) ---
    std::string GetStorePurchaseString(int code) const;
    // What it would cost without the discount: the price divided by `discount`.
    std::string GetStoreBeforeDiscountString(int code, float discount) const;
    static std::string FormatMoney(std::string_view money); // "1,234.5"

    // --- What was bought on this device (Totals.cpp) ---
    static float TotalPurchase(); // dollars spent
    static float TotalPayByConfigPrice(); // the same at the prices of the settings
    static int PurchaseCount();
    static void SetTotalPurchase(float dollars); // developers: as if bought at once
    static Ticks LastPurchaseTime(); // local; 0 for never
    static std::string LastPurchaseItem(); // its product
    static Ticks GetFirstPurchaseTime();
    // The first purchase came soon after the player did.
    static bool IsEarlyPurchaseUser();

    Event<StoreIAP::PurchaseApiState> OnInitComplete; // the store's first answer
    Event<StoreIAP::PurchaseApiState> OnOrderStart; // the player wants something
    Event<const PurchaseOrder&> OnBuyStart; // the store is asked
    Event<const PurchaseOrder&> OnBuyComplete; // it has answered; the buyer is told next
    Event<const PurchaseOrder&> OnAfterBuySuccess; // also of one that came without its buyer
    Event<const PurchaseOrder&, const std::string&> OnBuyAnalytics; // however it ended, with the receipt

    // --- How the game gives what was bought ---
    std::function<void(PurchaseOrder&)> OnRefillOrder; // finds the goods of an order that lacks them
    std::function<bool(const PurchaseOrder&)> OnGive; // to the player; false when there is nothing to give
    Action OnSupplement; // shows what came without its buyer, once no other purchase is going on
    std::function<bool(bool isBuyerWaiting)> m_supplementCondition; // an order is given only while it holds
    std::function<bool()> m_showCondition; // and OnSupplement called while this one does

    // --- What was paid for ---
    std::function<std::string()> Account; // to whom it belongs; "" for a guest
    PaidOrders paid;
    static std::string TransactionsInSave(); // with commas between

private:
    using Entry = PurchaseJournal::Entry;

    std::string_view WhatIsWrong(const PurchaseOrder& order) const;
    void OnStoreStarted(StoreIAP::PurchaseApiState state);
    void OnPaid(const AppStore::Purchase& purchase);
    void OnFailed(const std::string& orderId, OrderState state);
    void WaitForStore();
    void TellBuyer(const PurchaseOrder& order);
    bool IsBuyerWaiting(const PurchaseOrder& order) const;

    // --- Paid orders (Settling.cpp) ---
    static bool SaveHas(const std::string& transactionId);
    std::string CurrentAccount() const { return Account ? Account() : ""; }
    void Settle();
    void Settle(Entry& entry);
    void FindMissing();
    bool IsOfOthers(const PurchaseOrder& order) const;
    void FindGoods(PurchaseOrder& order) const;
    bool CanGive(const PurchaseOrder& order) const;
    bool Give(Entry& entry);

    void Count(Entry& entry);
    static void RememberSubscription(const PurchaseOrder& order);
    void OnAnalysis(const PurchaseOrder& order, const std::string& receipt) const; // Analytics.cpp
    void ReportSale(const PurchaseOrder& order, const std::string& receipt) const;

    std::unique_ptr<StoreIAP> store; // none before Prepare
    PurchaseJournal journal;
    struct {
        std::string orderId;
        OnEnd onEnd;
        float silence = 0; // seconds that the store has not answered
    } buyer; // of the one thing that is being bought
    bool isStarted = false;
    bool mustSave = false; // something was given that no save has
    bool mustShow = false; // something was given without its buyer
    struct {
        std::string account, transactions;
        int changes = -1; // of what was paid for
    } compared; // the save, when it was last seen to lack nothing
    float settleTime = 0; // of the next look at paid orders
};
