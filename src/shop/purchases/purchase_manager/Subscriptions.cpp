// What is paid for again and again.

#include "engine/core/JsonRecords.h"
#include "engine/files/Preferences.h"
#include "framework/tools/QVJson.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/PurchaseSetting.h"

#include <algorithm>

namespace {
constexpr std::string_view Key = "SubscriptionOrder"; // the last one

bool IsSubscription(const std::string& purchaseId)
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(purchaseId);
    return product && product->type == PurchaseSetting::PurchaseItemType::Subscription;
}
}

void PurchaseManager::RememberSubscription(const PurchaseOrder& order)
{
    if (!IsSubscription(order.purchaseId))
        return;
    Preferences::SetString(Key, QVJson::ToTreeJson(order));
    Preferences::SetInt("Subscription_" + order.purchaseId, 1);
}

bool PurchaseManager::IsSubscribe() const
{
    const std::string account = CurrentAccount();
    return Preferences::Has(Key) || std::ranges::any_of(paid.All(), [&](const PaidOrder& order) {
        return order.account == account && IsSubscription(order.purchaseId);
    });
}

void PurchaseManager::Restore(Callback<bool> onRestore)
{
    const auto state = store ? store->GetInitState() : StoreIAP::PurchaseApiState::None;
    if (state == StoreIAP::PurchaseApiState::InitFailue)
        store->InitPurchase();
    if (state == StoreIAP::PurchaseApiState::InitSuccess)
        StoreIAP::Restore(std::move(onRestore));
    else
        onRestore(false);
}
