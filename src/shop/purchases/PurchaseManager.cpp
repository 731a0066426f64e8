/*
 * Takes a purchase from Buy to the store's answer. Prepare loads the journal and the paid orders
 * and hooks up the store's callbacks, Load starts the store, and Update drives all three every
 * frame. Buy writes the order into the journal and keeps its callback in `buyer`, which holds one
 * purchase at a time. The answer comes back through OnPaid or OnFailed, which look up the journal
 * entry again. OnPaid gives no goods: it records the payment and leaves the rest to Settle, which
 * Update calls.
 */
#include "shop/purchases/PurchaseManager.h"

#include "engine/core/Guard.h"
#include "framework/AppExtensions.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "shop/purchases/PurchaseSetting.h"

namespace {
constexpr std::string_view Tag = "PurchaseManager";
constexpr float LongestSilence = 60; // seconds; then the player gets the game back
}

PurchaseManager::PurchaseManager() = default;
PurchaseManager::~PurchaseManager() = default;
PurchaseManager& PurchaseManager::operator=(PurchaseManager&&) noexcept = default;

// --- The store ---

void PurchaseManager::Prepare()
{
    journal.Load();
    paid.Load();
    store = std::make_unique<StoreIAP>();
    store->onInitComplete = { this, &PurchaseManager::OnStoreStarted };
    store->onPaid = { this, &PurchaseManager::OnPaid };
    store->onFailed = { this, &PurchaseManager::OnFailed };
}

void PurchaseManager::Load()
{
    isStarted = true;
    store->InitPurchase();
    if (QuillvanePlugin::StartPerDayLogic("TotalPurchaseTage"))
        QuillvanePlugin::GA.LogEvent("TotalPurchase", TotalPurchase());
}

void PurchaseManager::OnStoreStarted(StoreIAP::PurchaseApiState state)
{
    QuillvanePlugin::GA.LogEvent("IAP_Plugin:" + EnumName(state));
    OnInitComplete(state);
}

void PurchaseManager::Update()
{
    if (!store)
        return;
    // Paid orders are looked at even when the journal is empty, since the save may lack one of
    // them.
    if ((!journal.Entries().empty() || !paid.All().empty()) && Clock::GameTime() >= settleTime)
        Settle();
    if (buyer.onEnd)
        WaitForStore();
    store->Update();
    journal.Update();
    paid.Update();
}

// --- Buying ---

std::string_view PurchaseManager::WhatIsWrong(const PurchaseOrder& order) const
{
    if (order.price <= 0)
        return "价格不能小于等于0!";
    if (AppExtensions::IsNullOrWhiteSpace(order.purchaseId))
        return "真正的计费点ID不能为空!";
    if (AppExtensions::IsNullOrWhiteSpace(order.title))
        return "订单标题不能为空!";
    // `buyer` has room for one callback; a second purchase would overwrite the first, whose
    // `onEnd` would then never be called.
    if (buyer.onEnd)
        return "Another purchase is not over yet";
    return {};
}

void PurchaseManager::Buy(const PurchaseOrder& newOrder, OnEnd onEnd)
{
    PurchaseOrder order = newOrder;
    // Both early returns below hand this copy back, so it counts as failed until the store is
    // ready to be asked.
    order.state = OrderState::Error;
    if (const std::string_view mistake = WhatIsWrong(order); !mistake.empty()) {
        GameDebug::LogError(Tag, mistake);
        return onEnd(order);
    }
    const auto state = store->GetInitState();
    OnOrderStart(state);
    if (state != StoreIAP::PurchaseApiState::InitSuccess) {
        QuillvanePlugin::GA.LogEvent("IAP_Plugin:Buy:" + EnumName(state));
        GameDebug::LogError(Tag, "初始化失败！！！" + EnumName(state));
        // Tries the start again at once instead of waiting for StoreIAP::Update. This purchase
        // still ends as an error.
        if (state == StoreIAP::PurchaseApiState::InitFailue)
            store->InitPurchase();
        return onEnd(order);
    }
    order.state = OrderState::Waiting;
    order.currencyCode = store->GetCurrencyCode(order.purchaseId);
    Entry& entry = journal.Add(std::move(order));
    entry.isAsked = true;
    // Set before the store is asked, so that an answer within that call finds its buyer. `silence`
    // begins again at 0.
    buyer = { entry.order.orderId, std::move(onEnd) };
    OnBuyStart(entry.order);
    StoreIAP::Purchase(entry.order);
}

void PurchaseManager::Buy(int purchaseCode, const std::string& purchaseSource, OnEnd onEnd)
{
    // An unknown code gives an order with price 0, which WhatIsWrong turns down.
    PurchaseOrder order(PurchaseSetting::Instance->GetPurchaseItem(purchaseCode));
    order.purchaseSource = purchaseSource;
    Buy(order, std::move(onEnd));
}

bool PurchaseManager::IsOnTheWay(const std::string& purchaseId)
{
    return std::ranges::any_of(journal.Entries(), [&](const Entry& entry) {
        const PurchaseOrder& order = entry.order;
        // A paid order counts until the save has its transaction, an unpaid one while the store is
        // being asked. One that failed stays in the journal with `isAsked` off and blocks nothing.
        return order.purchaseId == purchaseId
            && (order.IsPaid() ? !SaveHas(order.transactionID) : entry.isAsked);
    });
}

bool PurchaseManager::IsBuyerWaiting(const PurchaseOrder& order) const
{
    return buyer.onEnd && buyer.orderId == order.orderId;
}

void PurchaseManager::TellBuyer(const PurchaseOrder& order)
{
    if (!IsBuyerWaiting(order))
        return;
    if (order.state != OrderState::Waiting)
        OnBuyComplete(order);
    // `buyer` is emptied before the callback runs, so the callback can start the next purchase.
    Guarded("The end of a purchase", [&] { std::exchange(buyer, {}).onEnd(order); });
}

void PurchaseManager::WaitForStore()
{
    if (StoreIAP::IsAsking())
        return;
    // Time on the store's own screen does not count. After more than 60 seconds of silence the
    // buyer gets the order still Waiting; its entry stays, so a late payment finds it.
    buyer.silence += Clock::DeltaTime();
    const Entry* entry = journal.Find(buyer.orderId);
    if (buyer.silence > LongestSilence && entry)
        TellBuyer(entry->order);
}

// --- The store's answers ---

// An order that failed stays for a while: the payment may still go through.
void PurchaseManager::OnFailed(const std::string& orderId, OrderState state)
{
    Entry* entry = journal.Find(orderId.empty() ? buyer.orderId : orderId);
    if (!entry || entry->order.IsPaid())
        return;
    entry->isAsked = false;
    // The copy carries the failure and outlives Remove. An entry that stays keeps its old state.
    PurchaseOrder order = entry->order;
    order.state = state;
    if (state == OrderState::Cancel)
        journal.Remove(*entry);
    TellBuyer(order);
    OnAnalysis(order, {});
}

void PurchaseManager::OnPaid(const AppStore::Purchase& purchase)
{
    // The store may report a payment repeatedly. Looking for the transaction first keeps a repeat
    // from claiming another unpaid order of the same product.
    Entry* entry = journal.FindPaid(purchase.transactionId);
    if (!entry)
        entry = journal.FindUnpaid(purchase.productId, purchase.payload);
    if (!entry) { // bought with another installation, or the device has lost it
        PurchaseOrder order;
        order.purchaseId = purchase.productId;
        order.purchaseSource = "RefillOrder";
        entry = &journal.Add(std::move(order));
        entry->isCounted = SaveHas(purchase.transactionId);
    }
    entry->order.transactionID = purchase.transactionId;
    entry->receipt = purchase.receipt;
    entry->isConfirmed = false;
    RememberSubscription(entry->order);
    journal.OnChange();
    // Lets the next Update settle without waiting.
    settleTime = 0;
}
