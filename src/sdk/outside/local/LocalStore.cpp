#include "sdk/outside/local/LocalStore.h"

#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/ParseJson.h"
#include "engine/device/Device.h"
#include "engine/files/Files.h"
#include "framework/tools/EnumName.h"
#include "sdk/outside/local/UIStoreSheet.h"
#include "shop/purchases/PurchaseSetting.h"
#include "ui/UIWindowManager.h"

#include <algorithm>

namespace {
constexpr float StartTime = 0.5f, AnswerTime = 0.8f, LateTime = 70; // seconds
constexpr auto LastAnswer = LocalStore::Answer::Never;

std::string FileOf(const char* name)
{
    return Application::DataFolder() + "/store/" + name;
}

Json Read(const char* name)
{
    const Json read = ParseJson(Files::Read(FileOf(name)).value_or("{}"), false);
    return read.is_object() ? read : Json::object();
}

void Write(const char* name, const Json& json)
{
    Files::WriteSafely(FileOf(name), json.dump(1));
}

void KeepLedger(const std::vector<LocalStore::Sale>& sales)
{
    Write("ledger.json", { { "sales", sales } });
}

LocalStore::Answer PresentAnswer()
{
    return LocalStore::ParseAnswer(
        Read("settings.json").value("answer", EnumName(LocalStore::Answer::Sells)));
}
}

// --- Settings and ledger ---

std::string LocalStore::AnswerNames()
{
    std::string names;
    for (int i = 0; i <= static_cast<int>(LastAnswer); ++i)
        names += (i > 0 ? " | " : "") + EnumName(static_cast<Answer>(i));
    return names;
}

LocalStore::Answer LocalStore::ParseAnswer(std::string_view name)
{
    for (int i = 0; i <= static_cast<int>(LastAnswer); ++i)
        if (EnumName(static_cast<Answer>(i)) == name)
            return static_cast<Answer>(i);
    throw std::runtime_error(fmt::format("The store knows no answer \"{}\", but {}", name, AnswerNames()));
}

void LocalStore::SetAnswer(Answer answer)
{
    Write("settings.json", { { "answer", EnumName(answer) } });
}

std::vector<LocalStore::Sale> LocalStore::Ledger()
{
    return Read("ledger.json").value("sales", std::vector<Sale>());
}

// --- The start ---

void LocalStore::Start(const std::vector<Product>& products, Listener& newListener)
{
    listener = &newListener;
    for (const Product& product : products)
        if (const auto* item = PurchaseSetting::Instance->GetPurchaseItem(product.id))
            prices[product.id] = { item->priceStr, "USD" };
    Open(this).StopWith(this);
}

Routine LocalStore::Open(LocalStore* self)
{
    co_await Seconds(StartTime);
    if (Device::Network() == Reachability::None) {
        self->listener->OnInitializeFailed("NoNetwork");
        co_return;
    }
    self->listener->OnInitialized();
    for (const Sale& sale : Ledger())
        if (!sale.isConfirmed)
            Deliver(self, sale, 0).StopWith(self);
}

const AppStore::Price* LocalStore::FindPrice(const std::string& productId) const
{
    const auto found = prices.find(productId);
    return found == prices.end() ? nullptr : &found->second;
}

// --- Buying ---

bool LocalStore::IsAsking() const
{
    return UIWindowManager::Instance()->IsActive<UIStoreSheet>();
}

void LocalStore::Buy(const std::string& productId, const std::string& payload)
{
    const auto* product = PurchaseSetting::Instance->GetPurchaseItem(productId);
    if (!product || !FindPrice(productId))
        return listener->OnPurchaseFailed(payload, Failure::ProductUnavailable);
    if (IsAsking())
        return listener->OnPurchaseFailed(payload, Failure::ExistingPurchasePending);
    auto& sheet = UIWindowManager::Instance()->Get<UIStoreSheet>();
    sheet.Ask(product->name, FindPrice(productId)->text,
        [this, productId, payload](bool isAgreed) { OnAnswer(productId, payload, isAgreed); });
}

void LocalStore::OnAnswer(const std::string& productId, const std::string& payload, bool isAgreed)
{
    const Answer answer = PresentAnswer();
    if (!isAgreed)
        return listener->OnPurchaseFailed(payload, Failure::UserCancelled);
    if (answer == Answer::Declines)
        return listener->OnPurchaseFailed(payload, Failure::PaymentDeclined);
    if (answer == Answer::Never)
        return;
    const Sale sale = TakeMoney(productId, payload);
    if (answer == Answer::AfterRestart)
        return;
    Deliver(this, sale, answer == Answer::Late ? LateTime : AnswerTime).StopWith(this);
    if (answer == Answer::Twice)
        Deliver(this, sale, AnswerTime).StopWith(this);
}

LocalStore::Sale LocalStore::TakeMoney(const std::string& productId, const std::string& payload) const
{
    std::vector<Sale> sales = Ledger();
    // Other devices have ledgers of their own.
    const std::string id = fmt::format("TEST.{}.{}", Device::UniqueId().substr(0, 8), sales.size() + 1);
    sales.push_back({ productId, id, payload, PurchaseSetting::Instance->GetPurchaseItem(productId)->price });
    KeepLedger(sales);
    return sales.back();
}

Routine LocalStore::Deliver(LocalStore* self, Sale sale, float seconds)
{
    co_await Seconds(seconds);
    const Json payload { { "json", Json { { "productId", sale.productId } }.dump() }, { "signature", "" } };
    const Json receipt { { "Store", "LocalStore" }, { "TransactionID", sale.transactionId },
        { "Payload", payload.dump() } };
    self->listener->OnPurchased({ sale.productId, sale.transactionId, sale.payload, receipt.dump() });
}

void LocalStore::Confirm(const std::string& transactionId)
{
    std::vector<Sale> sales = Ledger();
    for (Sale& sale : sales)
        sale.isConfirmed |= sale.transactionId == transactionId;
    KeepLedger(sales);
}

void LocalStore::Restore(Callback<bool> onEnd)
{
    for (const Sale& sale : Ledger()) {
        const auto* product = PurchaseSetting::Instance->GetPurchaseItem(sale.productId);
        if (product && product->type != PurchaseSetting::PurchaseItemType::Consumable)
            Deliver(this, sale, 0).StopWith(this);
    }
    onEnd(true);
}
