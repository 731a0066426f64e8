// What was bought on this device.

#include "engine/core/Guard.h"
#include "engine/core/JsonRecords.h"
#include "engine/files/Preferences.h"
#include "framework/AppExtensions.h"
#include "framework/CloudFlag.h"
#include "framework/tools/QVJson.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/GlobalVars.h"
#include "shell/local_user/UserKeys.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr std::string_view TotalKey = "TotalPurchase", TotalByConfigPriceKey = "TotalPayByConfigPrice";
constexpr std::string_view FirstTimeKey = "FirstPurchaseTime", LastItemKey = "LastPurchaseItem";

struct CountItem {
    std::string purchaseId;
    int count = 0;
    JSON_FIELDS(CountItem, purchaseId, count)
};
struct PurchasedOrders {
    std::vector<CountItem> values;
    JSON_FIELDS(PurchasedOrders, values)
};

void CountProduct(const std::string& purchaseId)
{
    constexpr std::string_view Key = "PurchasedOrders";
    PurchasedOrders orders;
    Guarded("The purchases of each product", [&] {
        if (auto stored = QVJson::FromEngineJson<PurchasedOrders>(Preferences::GetString(Key)))
            orders = std::move(*stored);
    });
    auto item = std::ranges::find(orders.values, purchaseId, &CountItem::purchaseId);
    if (item == orders.values.end())
        item = orders.values.insert(item, { purchaseId });
    ++item->count;
    Preferences::SetString(Key, QVJson::ToEngineJson(orders));
}
}

float PurchaseManager::TotalPurchase()
{
    return Preferences::GetFloat(TotalKey);
}
float PurchaseManager::TotalPayByConfigPrice()
{
    return Preferences::GetFloat(TotalByConfigPriceKey);
}
void PurchaseManager::SetTotalPurchase(float dollars)
{
    Preferences::SetFloat(TotalKey, dollars);
    Preferences::SetInt(UserKeys::PurchaseCount, dollars != 0);
}

int PurchaseManager::PurchaseCount()
{
    return Preferences::GetInt(UserKeys::PurchaseCount);
}
Ticks PurchaseManager::LastPurchaseTime()
{
    return AppExtensions::ToInt64(Preferences::GetString(UserKeys::LastPurchaseTime, "0"));
}
std::string PurchaseManager::LastPurchaseItem()
{
    return Preferences::GetString(LastItemKey);
}
Ticks PurchaseManager::GetFirstPurchaseTime()
{
    return AppExtensions::ToInt64(Preferences::GetString(FirstTimeKey, "0"));
}

bool PurchaseManager::IsEarlyPurchaseUser()
{
    const Ticks after = GetFirstPurchaseTime() - QuillvanePlugin::RegisterTime;
    return PurchaseCount() > 0 && after > 0
        && after <= CloudFlag::GetInt("PurchaseLimitDay", 15) * TicksPerDay;
}

// The totals and the mark that the order is in them are written together.
void PurchaseManager::Count(Entry& entry)
{
    entry.isCounted = true;
    entry.order.state = OrderState::Complete;
    const PurchaseOrder order = entry.order;
    const std::string receipt = entry.receipt;
    const std::string now = std::to_string(GlobalVars::TimeNow());
    Preferences::SetFloat(TotalByConfigPriceKey, TotalPayByConfigPrice() + order.price);
    Preferences::SetFloat(TotalKey, TotalPurchase() + order.GetUSDPrice());
    Preferences::SetInt(UserKeys::PurchaseCount, PurchaseCount() + 1);
    Preferences::SetString(UserKeys::LastPurchaseTime, now);
    Preferences::SetString(LastItemKey, order.purchaseId);
    if (!Preferences::Has(FirstTimeKey))
        Preferences::SetString(FirstTimeKey, now);
    CountProduct(order.purchaseId);
    journal.OnChange();
    QuillvanePlugin::Ads.TagPurchase();
    OnAfterBuySuccess(order);
    OnAnalysis(order, receipt);
}
