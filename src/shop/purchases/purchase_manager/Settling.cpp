// From a paid order to goods that nothing can take away again.

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/files/Preferences.h"
#include "framework/DB.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
// In the save: all it has, with commas between.
constexpr std::string_view TransactionsKey = "Store_Transactions";
constexpr float SettleInterval = 1;

bool IsAmong(const std::string& transactions, const std::string& id)
{
    return ("," + transactions + ",").find("," + id + ",") != std::string::npos;
}
}

std::string PurchaseManager::TransactionsInSave()
{
    return DB::GetString(TransactionsKey);
}

bool PurchaseManager::SaveHas(const std::string& transactionId)
{
    return IsAmong(TransactionsInSave(), transactionId);
}

void PurchaseManager::Settle()
{
    settleTime = Clock::GameTime() + SettleInterval;
    if (mustSave)
        mustSave = !LocalUser::Current().SaveUserData();
    // Who is told of an order may buy the next thing, so the list can change.
    std::vector<std::string> paid;
    for (const Entry& entry : journal.Entries())
        if (entry.order.IsPaid())
            paid.push_back(entry.order.orderId);
    for (const std::string& orderId : paid)
        if (Entry* entry = journal.Find(orderId))
            Settle(*entry);
}

void PurchaseManager::Settle(Entry& entry)
{
    const std::string& id = entry.order.transactionID;
    if (!SaveHas(id)) {
        entry.savesBefore = -1;
        entry.isInCloud = false;
        if (!CanGive() || !Give(entry))
            TellBuyer(entry.order);
        return;
    }
    if (!entry.isCounted)
        Count(entry);
    if (mustSave || !DB::IsStored() || !Preferences::IsStored())
        return;
    if (entry.savesBefore < 0)
        entry.savesBefore = DB::SaveCount();
    if (!entry.isConfirmed && store->GetInitState() == StoreIAP::PurchaseApiState::InitSuccess) {
        entry.isConfirmed = true;
        StoreIAP::Confirm(id);
    }
    if (entry.isConfirmed && IsEverywhere(entry))
        journal.Remove(entry);
}

// The save keeps the version before: it has the order, too, after one more.
bool PurchaseManager::IsEverywhere(const Entry& entry) const
{
    return DB::SaveCount() > entry.savesBefore && (entry.isInCloud || !HasCloudCopy || !HasCloudCopy());
}

bool PurchaseManager::CanGive() const
{
    return m_supplementCondition && m_supplementCondition() && !DB::IsWriteLocked()
        && !GlobalVars::IsClearingData;
}

// Nothing is written between the goods and the mark that they were given.
// False when there is nothing to give: the order waits for a game that knows the product.
bool PurchaseManager::Give(Entry& entry)
{
    PurchaseOrder& order = entry.order;
    order.isSupplement = !IsBuyerWaiting(order);
    if (order.gives.empty() && OnRefillOrder)
        OnRefillOrder(order);
    if (!OnGive || !OnGive(order)) {
        Log::ErrorOnce("Nobody knows what was bought with " + order.purchaseId + ". The store keeps it open");
        return false;
    }
    const std::string given = TransactionsInSave();
    DB::SetString(TransactionsKey, given.empty() ? order.transactionID : given + "," + order.transactionID);
    mustSave = !LocalUser::Current().SaveUserData();

    order.state = OrderState::Complete;
    const PurchaseOrder told = order;
    const std::string orderId = order.orderId;
    if (!told.isSupplement)
        TellBuyer(told);
    else if (OnSupplement)
        Guarded("The goods of an earlier purchase", [&] { OnSupplement(told); });
    if (Entry* still = journal.Find(orderId); still && !still->isCounted)
        Count(*still);
    return true;
}

void PurchaseManager::OnSavedInCloud(const std::string& transactions)
{
    for (Entry& entry : journal.Entries())
        if (entry.order.IsPaid() && IsAmong(transactions, entry.order.transactionID)) {
            entry.isInCloud = true;
            journal.OnChange();
        }
}
