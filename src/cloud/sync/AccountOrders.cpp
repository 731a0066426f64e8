#include "cloud/sync/AccountOrders.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/SocialLoginManager.h"
#include "cloud/client/CloudBucket.h"
#include "sdk/QuillvanePlugin.h"

namespace {
using LoginListener = Callback<CloudLoginState>;
constexpr int Exists = 409;
constexpr float LookInterval = 1;

CloudBucket Table()
{
    return CloudBucket("PaidOrderTable");
}

PaidOrders& Paid()
{
    return QuillvanePlugin::purchase.paid;
}

// "" while nobody is logged in with an account that follows him.
std::string AccountInCloud()
{
    const std::string player = SocialLoginManager::Instance()->PlayerId();
    const auto& login = *CloudLoginManager::Instance();
    return login.currLoginState == CloudLoginState::LoginSuccess && login.Account() == player ? player : "";
}
}

AccountOrders::AccountOrders()
    : SingleInstance(RefuseSecond { "There is one AccountOrders" })
{
    CloudLoginManager::Instance()->OnLoginStateChange.Add(
        LoginListener(this, &AccountOrders::OnLoginStateChange));
}

AccountOrders::~AccountOrders()
{
    CloudLoginManager::Instance()->OnLoginStateChange.Remove(
        LoginListener(this, &AccountOrders::OnLoginStateChange));
}

void AccountOrders::OnLoginStateChange(CloudLoginState)
{
    isKnown = isAsking = false;
    refused.clear();
    pause.Reset();
}

// Nothing is given to a save that may soon be replaced.
void AccountOrders::Update()
{
    if (isAsking || Clock::GameTime() < lookTime || !pause.IsOver())
        return;
    lookTime = Clock::GameTime() + LookInterval;
    if (MergeSyncAdapter::Instance()->MayReplaceSave())
        return;
    const std::string account = AccountInCloud();
    if (account.empty())
        return;
    if (!isKnown)
        Load(account);
    else if (const PaidOrder* next = Paid().NextFor(account))
        Send(*next, account);
}

void AccountOrders::Load(const std::string& account)
{
    isAsking = true;
    const std::string owner = CloudLoginManager::Instance()->CurrentUser().UserId();
    Table().Query(CloudClause::Equals("_owner", owner),
        [this, account](const std::vector<CloudObject>& found, const CloudRequestState& state) {
            if (account != AccountInCloud())
                return;
            isAsking = false;
            if (state.IsSuccess())
                OnLoaded(found, account);
            else
                pause.Grow();
        });
}

void AccountOrders::OnLoaded(const std::vector<CloudObject>& found, const std::string& account)
{
    isKnown = true;
    for (const CloudObject& record : found) {
        PaidOrder order;
        const bool isRead = ParseRecord(record.Get<std::string>("order"), order);
        if (!isRead || order.transactionID != record.Get<std::string>("transaction"))
            continue; // damaged on its way: it would bring goods that nobody has paid for
        order.account = account;
        order.isInCloud = true;
        Paid().TakeIn(order);
    }
    const PaidOrder* sent = Paid().Find(refused);
    if (sent && !sent->isInCloud)
        Paid().Forget(refused);
    refused.clear();
}

void AccountOrders::Send(PaidOrder order, const std::string& account)
{
    isAsking = true;
    order.account = account;
    CloudObject record(Table());
    record.Set("transaction", order.transactionID);
    record.Set("order", RecordText(order));
    order.isInCloud = true;
    record.Save([this, order](const CloudRequestState& state) {
        if (order.account != AccountInCloud())
            return;
        isAsking = false;
        if (state.IsSuccess()) {
            pause.Reset();
            Paid().TakeIn(order);
        } else if (state.responseCode == Exists) {
            refused = order.transactionID;
            isKnown = false;
            pause.Grow(); // an order of another account's comes back until the store has let go of it
        } else
            pause.Grow();
    });
}
