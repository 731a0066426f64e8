#include "shop/purchases/PurchaseJournal.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/ParseJson.h"
#include "engine/files/Preferences.h"

#include <algorithm>

namespace {
constexpr std::string_view Key = "StoreIAP_PurchasingItem";
constexpr std::ptrdiff_t MostUnpaid = 10; // orders that came to nothing
}

void PurchaseJournal::Load()
{
    entries.clear();
    const Json stored = ParseJson(Preferences::GetString(Key, "[]"), false);
    if (!stored.is_array())
        return Log::Error("The journal of purchases cannot be read. The store will tell what was paid");
    for (const Json& entry : stored) {
        try {
            entries.push_back(entry.get<Entry>());
        } catch (const std::exception& e) {
            Log::Error("An order in the journal of purchases cannot be read: {}", e.what());
        }
    }
}

void PurchaseJournal::Update()
{
    if (!std::exchange(hasChanged, false))
        return;
    if (entries.empty())
        Preferences::Delete(Key);
    else
        Preferences::SetString(Key, Json(entries).dump(-1, ' ', false, Json::error_handler_t::replace));
}

PurchaseJournal::Entry& PurchaseJournal::Add(PurchaseOrder order)
{
    while (Find(order.orderId))
        order.orderId = PurchaseOrder().orderId;
    const auto isUnpaid = [](const Entry& entry) { return !entry.order.IsPaid(); };
    if (std::ranges::count_if(entries, isUnpaid) >= MostUnpaid)
        entries.erase(std::ranges::find_if(entries, isUnpaid));
    hasChanged = true;
    return entries.emplace_back(Entry { .order = std::move(order) });
}

void PurchaseJournal::Remove(const Entry& entry)
{
    hasChanged = true;
    entries.remove_if([&](const Entry& other) { return &other == &entry; });
}

PurchaseJournal::Entry* PurchaseJournal::Find(const std::string& orderId)
{
    const auto found
        = std::ranges::find_if(entries, [&](const Entry& entry) { return entry.order.orderId == orderId; });
    return found == entries.end() ? nullptr : &*found;
}

PurchaseJournal::Entry* PurchaseJournal::FindPaid(const std::string& transactionId)
{
    const auto found = std::ranges::find_if(
        entries, [&](const Entry& entry) { return entry.order.transactionID == transactionId; });
    return found == entries.end() ? nullptr : &*found;
}

PurchaseJournal::Entry* PurchaseJournal::FindUnpaid(const std::string& purchaseId, const std::string& orderId)
{
    const auto found = std::find_if(entries.rbegin(), entries.rend(), [&](const Entry& entry) {
        return !entry.order.IsPaid() && entry.order.purchaseId == purchaseId
            && (orderId.empty() || entry.order.orderId == orderId);
    });
    return found == entries.rend() ? nullptr : &*found;
}
