/*
 * Stands between the platform's store and PurchaseManager. InitPurchase hands over the products,
 * the listener methods turn the store's answers into the three callbacks, and Update repeats a
 * start that failed. `apiState` tells how far the start has come, and both Buy and the prices
 * depend on it.
 */
#include "shop/purchases/StoreIAP.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"
#include "shop/purchases/PurchaseSetting.h"

namespace {
constexpr float SecondsToNextStart = 15;

std::vector<AppStore::Product> Products()
{
    std::vector<AppStore::Product> products;
    // The cast needs PurchaseItemType and AppStore::ProductKind to number their kinds alike.
    for (const auto& item : PurchaseSetting::Instance->GooglePlay)
        products.push_back({ item.purchaseId, static_cast<AppStore::ProductKind>(item.type) });
    return products;
}
}

// --- The start ---

bool StoreIAP::HasStore()
{
    return OutsideServices::Current().store != nullptr;
}

void StoreIAP::InitPurchase()
{
    if (apiState == PurchaseApiState::Initing)
        return;
    // Set before Start, which may answer within the call; set afterwards, it would overwrite the
    // result.
    apiState = PurchaseApiState::Initing;
    lastInitTime = Clock::GameTime();
    if (HasStore())
        OutsideServices::Current().store->Start(Products(), *this);
    else
        OnInitializeFailed("NoStore");
}

void StoreIAP::OnInitialized()
{
    OnInitComplete(PurchaseApiState::InitSuccess);
}

void StoreIAP::OnInitializeFailed(const std::string& reason)
{
    Log::Info("The store cannot be reached: {}", reason);
    QuillvanePlugin::GA.LogEvent("StoreIAP:" + reason);
    OnInitComplete(PurchaseApiState::InitFailue);
}

void StoreIAP::OnInitComplete(PurchaseApiState state)
{
    // Comes before the callback, so that whoever is told of the start already finds the new state
    // here.
    apiState = state;
    // What is spent counts in the prices of the player's country. The game's start may have asked in vain.
    QuillvanePlugin::Ip.GetUserIpInformation([](const IpDetector::IpData* data) {
        if (data)
            Log::Info("CountryCode:{}", data->countryCode);
    });
    // Taken out before it is called: the manager hears of the first answer, even a failure. A
    // later success shows only in GetInitState.
    std::exchange(onInitComplete, nullptr)(state);
}

void StoreIAP::Update()
{
    // Counted from the beginning of the last start: one begun at 100 seconds is repeated once the
    // clock has passed 115.
    if (apiState == PurchaseApiState::InitFailue && HasStore()
        && Clock::GameTime() - lastInitTime > SecondsToNextStart)
        InitPurchase();
}

// --- Buying ---

void StoreIAP::Purchase(const PurchaseOrder& order)
{
    // The order's id travels as the payload, by which OnFailed and OnPaid find the journal entry
    // again.
    OutsideServices::Current().store->Buy(order.purchaseId, order.orderId);
}

bool StoreIAP::IsAsking()
{
    // Needs a store. WaitForStore asks only while there is a buyer, and Buy accepts one only after
    // InitSuccess.
    return OutsideServices::Current().store->IsAsking();
}

void StoreIAP::OnPurchased(const AppStore::Purchase& purchase)
{
    onPaid(purchase);
}

void StoreIAP::OnPurchaseFailed(const std::string& payload, AppStore::Failure reason)
{
    using enum PurchaseOrder::OrderState;
    Log::Info("A purchase came to nothing: {}", EnumName(reason));
    // The difference matters: the manager removes a cancelled order from its journal but keeps one
    // that ended in an error.
    onFailed(payload, reason == AppStore::Failure::UserCancelled ? Cancel : Error);
}

void StoreIAP::Confirm(const std::string& transactionId)
{
    OutsideServices::Current().store->Confirm(transactionId);
}

void StoreIAP::Restore(Callback<bool> onRestore)
{
    OutsideServices::Current().store->Restore(std::move(onRestore));
}

// --- Prices ---

std::string StoreIAP::GetPurchasePrice(const std::string& productId) const
{
    const auto* price = apiState == PurchaseApiState::InitSuccess
        ? OutsideServices::Current().store->FindPrice(productId)
        : nullptr;
    return price ? price->text : "";
}

std::string StoreIAP::GetCurrencyCode(const std::string& productId) const
{
    const auto* price = OutsideServices::Current().store->FindPrice(productId);
    return price ? price->currencyCode : "";
}
