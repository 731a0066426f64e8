// What others are told of a purchase.

#include "engine/core/JsonRecords.h"
#include "engine/core/ParseJson.h"
#include "engine/files/Preferences.h"
#include "framework/CloudFlag.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
void LogMoney(const std::string& event, float dollars)
{
    QuillvanePlugin::Firebase.LogEvent(event, { { FireBaseDimension::Value, static_cast<double>(dollars) } });
}

void LogDesignSale(const PurchaseOrder& order, const Json& payload)
{
    // A payload without `json` or `signature` still counts as a sale, with these left blank.
    OutsideServices::Current().designAnalytics->LogSale({ .currency = "USD",
        .cents = static_cast<int>(order.GetUSDPrice() * 100),
        .itemType = EnumName(order.type),
        .itemId = order.title,
        .cartType = order.purchaseSource,
        .receipt = payload.value("json", ""),
        .signature = payload.value("signature", "") });
}

void LogMarketUSDPurchase(const PurchaseOrder& order, const Json& payload)
{
    const float dollars = order.GetUSDPrice();
    if (QuillvanePlugin::AF.Active)
        QuillvanePlugin::AF.LogEvent("af_purchase",
            { { "af_content_type", order.purchaseSource }, { "af_currency", "USD" },
                { "af_revenue", fmt::format("{}", dollars) }, { "af_quantity", "1" },
                { "af_content_id", order.purchaseId } });
    // Adjust knows its events by token; without one for "purchase" it is told nothing.
    const std::string* token = QuillvanePlugin::Adjust.GetValidateToken("purchase");
    if (QuillvanePlugin::Adjust.Active && token)
        QuillvanePlugin::Adjust.LogEvent("purchase",
            { .token = *token,
                .revenue = dollars,
                .transactionId = order.orderId,
                .partnerParameters = { { "source", order.purchaseSource } } });
    if (QuillvanePlugin::Firebase.Active())
        QuillvanePlugin::Firebase.LogEvent("purchase",
            { { FireBaseDimension::Currency, "USD" },
                { FireBaseDimension::Value, static_cast<double>(dollars) },
                { FireBaseDimension::Coupon, "PurchaseRevenue" } });
    if (QuillvanePlugin::GA.Active)
        LogDesignSale(order, payload);
    // On by default: the social network is left out only when the cloud sets the flag to something
    // other than 1.
    if (CloudFlag::GetInt("OpenFBPurchaseEvent", 1) == 1)
        OutsideServices::Current().socialNetwork->LogPurchase(dollars);
}
}

void PurchaseManager::OnAnalysis(const PurchaseOrder& order, const std::string& receipt) const
{
    // Comes before OnBuyAnalytics too, so in developer mode its listeners hear nothing either.
    if (QuillvanePlugin::DevelopMode)
        return;
    OnBuyAnalytics(order, receipt);
    GA& design = QuillvanePlugin::GA;
    if (order.state == OrderState::Complete) {
        // Without a receipt the sale is not reported at all, only this event.
        if (receipt.empty())
            return design.LogEvent("Payment:TookenNull_Complete");
        // Logged before the receipt is read, so one that cannot be parsed leaves both a Success
        // and an InnerError.
        design.LogEvent("Payment:Success");
        try {
            ReportSale(order, receipt);
        } catch (const std::exception& e) {
            // A receipt that cannot be read must not break off the caller, which may still have
            // work to do on the order.
            GameDebug::LogError("Purchase:", e.what());
            design.LogEvent("Payment:InnerError", 1);
        }
    } else if (order.state == OrderState::Cancel) {
        design.LogEvent("Payment:UserCancel", 1);
    } else if (order.state == OrderState::Error) {
        // OnFailed passes no receipt, so an error from the store logs both events; a cancelled
        // purchase logs only its own.
        if (receipt.empty())
            design.LogEvent("Payment:TookenNull");
        design.LogEvent("Payment:Error", 1);
    }
}

// Throws for a receipt that is none.
void PurchaseManager::ReportSale(const PurchaseOrder& order, const std::string& receipt) const
{
    // The receipt is JSON whose `Payload` is again JSON, written as a string, hence the two
    // parses. Both happen before LogMarketUSDPurchase begins, so a bad receipt reaches none of the
    // services rather than some of them.
    LogMarketUSDPurchase(order, ParseJson(ParseJson(receipt).at("Payload").get<std::string>()));
    const float dollars = order.GetUSDPrice();
    // Expects this purchase to be counted already: 1 means it is the first. Counting it afterwards
    // would shift the first-purchase events to the second.
    if (PurchaseCount() == 1) {
        LogMoney("Purchase1st_" + order.purchaseSource, dollars);
        QuillvanePlugin::GA.LogEvent("Payment:First:" + order.purchaseSource);
    } else {
        constexpr std::string_view Key = "QV_PURCHASE_RISE";
        // Adds up what is spent after the first purchase: 5, 3 and 2 dollars in turn add 5 to it.
        Preferences::SetFloat(Key, Preferences::GetFloat(Key) + dollars);
    }
    // Also logged for the first purchase, which thus appears under both names.
    LogMoney("Purchase_" + order.purchaseSource, dollars);
    if (order.isSupplement)
        QuillvanePlugin::GA.LogEvent("Payment:Supplement", 1);
}
