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
    FindMissing();
    // Who is told of an order may buy the next thing, so the list can change.
    std::vector<std::string> open;
    for (const Entry& entry : journal.Entries())
        if (entry.order.IsPaid())
            open.push_back(entry.order.orderId);
    for (const std::string& orderId : open)
        if (Entry* entry = journal.Find(orderId))
            Settle(*entry);
    if (mustShow && !buyer.onEnd && m_showCondition && m_showCondition()) {
        mustShow = false;
        Guarded("The goods of an earlier purchase", OnSupplement);
    }
}

// A save that has come into play, from the cloud or as the version before a damaged one, gets what it lacks.
void PurchaseManager::FindMissing()
{
    const std::string transactions = TransactionsInSave();
    const std::string account = CurrentAccount();
    if (compared.changes == paid.Changes() && compared.account == account
        && compared.transactions == transactions)
        return;
    compared = { account, transactions, paid.Changes() };
    for (const PaidOrder& missing : paid.All()) {
        if (missing.account != account || IsAmong(transactions, missing.transactionID)
            || journal.FindPaid(missing.transactionID))
            continue;
        PurchaseOrder order;
        order.purchaseId = missing.purchaseId;
        order.purchaseCode = missing.purchaseCode;
        order.purchaseSource = "RefillOrder";
        order.transactionID = missing.transactionID;
        order.gives = missing.gives;
        order.offerEnd = missing.offerEnd;
        order.wasGiven = true;
        journal.Add(std::move(order)).isCounted = true;
    }
}

bool PurchaseManager::IsOfOthers(const PurchaseOrder& order) const
{
    const PaidOrder* known = paid.Find(order.transactionID);
    return known && known->account != CurrentAccount();
}

void PurchaseManager::Settle(Entry& entry)
{
    const std::string& id = entry.order.transactionID;
    if (!SaveHas(id) && !IsOfOthers(entry.order)) {
        entry.savesBefore = -1;
        if (!CanGive(entry.order) || !Give(entry))
            TellBuyer(entry.order);
        return;
    }
    if (!entry.isCounted)
        Count(entry);
    if (!paid.Find(id)) {
        FindGoods(entry.order);
        paid.Add({ .transactionID = id,
            .purchaseId = entry.order.purchaseId,
            .purchaseCode = entry.order.purchaseCode,
            .gives = entry.order.gives,
            .account = CurrentAccount(),
            .offerEnd = entry.order.offerEnd });
    }
    if (mustSave || !DB::IsStored() || !Preferences::IsStored())
        return;
    if (entry.savesBefore < 0)
        entry.savesBefore = DB::SaveCount();
    if (!entry.isConfirmed && store->GetInitState() == StoreIAP::PurchaseApiState::InitSuccess) {
        entry.isConfirmed = true;
        StoreIAP::Confirm(id);
    }
    // The save keeps the version before: it has the order, too, after one more.
    if (entry.isConfirmed && DB::SaveCount() > entry.savesBefore)
        journal.Remove(entry);
}

bool PurchaseManager::CanGive(const PurchaseOrder& order) const
{
    return m_supplementCondition && m_supplementCondition(IsBuyerWaiting(order)) && !DB::IsWriteLocked()
        && !GlobalVars::IsClearingData;
}

// Of a purchase that came without its order, only the product is known.
void PurchaseManager::FindGoods(PurchaseOrder& order) const
{
    if (order.gives.empty() && OnRefillOrder)
        OnRefillOrder(order);
}

// Nothing is written between the goods and the mark that they were given.
// False when there is nothing to give: the order waits for a game that knows the product.
bool PurchaseManager::Give(Entry& entry)
{
    PurchaseOrder& order = entry.order;
    order.isSupplement = !IsBuyerWaiting(order);
    FindGoods(order);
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
    if (told.isSupplement)
        mustShow = true;
    else
        TellBuyer(told);
    if (Entry* still = journal.Find(orderId); still && !still->isCounted)
        Count(*still);
    return true;
}
