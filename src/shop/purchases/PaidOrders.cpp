#include "shop/purchases/PaidOrders.h"

#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "engine/core/ParseJson.h"
#include "engine/files/Preferences.h"

#include <algorithm>

static constexpr std::string_view Key = "PaidOrders";

void PaidOrders::Load()
{
    orders.clear();
    for (const Json& order : ParseJson(Preferences::GetString(Key, "[]"), false)) {
        try {
            orders.push_back(order.get<PaidOrder>());
        } catch (const std::exception& e) {
            Log::Error("An order that was paid for cannot be read: {}", e.what());
        }
    }
    storedChanges = ++changes;
}

void PaidOrders::Update()
{
    if (std::exchange(storedChanges, changes) != changes)
        Preferences::SetString(Key, RecordText(orders));
}

const PaidOrder* PaidOrders::Find(const std::string& transactionId) const
{
    const auto found = std::ranges::find(orders, transactionId, &PaidOrder::transactionID);
    return found == orders.end() ? nullptr : &*found;
}

void PaidOrders::Add(PaidOrder order)
{
    if (Find(order.transactionID))
        return;
    orders.push_back(std::move(order));
    ++changes;
}

const PaidOrder* PaidOrders::NextFor(const std::string& account) const
{
    const auto next = std::ranges::find_if(orders, [&](const PaidOrder& order) {
        return !order.isInCloud && (order.account.empty() || order.account == account);
    });
    return next == orders.end() ? nullptr : &*next;
}

void PaidOrders::TakeIn(const PaidOrder& order)
{
    const auto known = std::ranges::find(orders, order.transactionID, &PaidOrder::transactionID);
    if (known == orders.end())
        orders.push_back(order);
    else if (known->isInCloud && known->account == order.account)
        return;
    else
        *known = order;
    ++changes;
}

void PaidOrders::Forget(const std::string& transactionId)
{
    changes += std::erase_if(orders, [&](const PaidOrder& order) {
        return order.transactionID == transactionId;
    }) > 0;
}
