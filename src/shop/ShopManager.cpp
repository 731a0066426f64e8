#include "shop/ShopManager.h"

#include "common_ui/UIMessageBox.h"
#include "engine/core/Guard.h"
#include "framework/AppExtensions.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/DiscountSettingData.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/UIWaitting.h"
#include "ui/StateUI.h"

namespace {
using OrderState = PurchaseOrder::OrderState;

struct Purse {
    int coins = LocalUser::Current().coins;
    int diamonds = LocalUser::Current().diamond;
};

const std::string& Source()
{
    if (AppExtensions::IsNullOrWhiteSpace(GlobalVars::PurchaseSource)) {
        GameDebug::LogError("PurchaseManager", "没有设置 GlobalVars.PurchaseSource ");
        GlobalVars::PurchaseSource = "Default";
    }
    return GlobalVars::PurchaseSource;
}

// One for an unknown product lacks its price, and the purchase layer refuses it.
PurchaseOrder MakeOrder(const ShopManager::Offer& offer)
{
    const bool hasDiscount
        = GlobalVars::isDiscountUser && offer.type != PurchaseOrder::OrderType::Subscription;
    const auto* product = hasDiscount ? DiscountSettingData::GetPurchaseItem(offer.purchaseCode)
                                      : PurchaseSetting::Instance->GetPurchaseItem(offer.purchaseCode);
    PurchaseOrder order(product);
    order.type = offer.type;
    order.gives = offer.gives;
    order.purchaseSource = Source();
    order.rewardSource = offer.rewardSource;
    order.offerEnd = offer.end;
    return order;
}

// --- Analytics ---

std::map<std::string, std::string> TraceOf(const PurchaseOrder& order)
{
    return { { "U", "" }, { "M", "1" }, { "L", std::to_string(LocalUser::Current().mergeLevel) },
        { "S_ENTRANCE", order.purchaseSource }, { "S_ITEM", order.purchaseId } };
}

void TraceComplete(const PurchaseOrder& order, const Purse& before)
{
    const Purse now;
    std::map<std::string, std::string> trace = TraceOf(order);
    trace.insert({ { "S_ID", order.title }, { "S_ORDERID", order.transactionID },
        { "S_DOLLAR", fmt::format("{}", order.GetUSDPrice()) },
        { "F", PurchaseManager::PurchaseCount() == 0 ? "1" : "0" }, // this one is counted later
        { "S_A1", std::to_string(now.coins) }, { "A1", std::to_string(before.coins) },
        { "S_A2", std::to_string(now.diamonds) }, { "A2", std::to_string(before.diamonds) } });
    TAAnalytics::TraceDictionary("T0E", trace);
}

// --- The end ---

void TellWhyNot(OrderState state)
{
    if (!StoreIAP::HasStore())
        UIMessageBox::Tell("Purchase_TipTitle_NoStore", "Purchase_Tip_NoStore");
    else if (state == OrderState::Cancel)
        UIMessageBox::Tell("Purchase_TipTitle_Canceled", "Purchase_Tip_Canceled");
    else if (state == OrderState::Waiting)
        UIMessageBox::Tell("Purchase_TipTitle_Waiting", "Purchase_Tip_Waiting");
    else
        UIMessageBox::Tell("Purchase_TipTitle_Error", "Purchase_Tip_Error");
}
}

void ShopManager::Buy(const Offer& offer, Action onGiven)
{
    const PurchaseOrder order = MakeOrder(offer);
    if (offer.isLimited && IsOnTheWay(offer.purchaseCode))
        return TellWhyNot(OrderState::Waiting);
    CurrentUI().Get<UIWaitting>().ShowNormal();
    TAAnalytics::TraceDictionary("T0D", TraceOf(order));
    QuillvanePlugin::purchase.Buy(
        order, [onGiven = std::move(onGiven), before = Purse()](const PurchaseOrder& ended) {
            if (CurrentUI().IsActive<UIWaitting>())
                CurrentUI().Hide<UIWaitting>();
            if (ended.state != OrderState::Complete)
                return TellWhyNot(ended.state);
            Guarded("What shows a purchase", onGiven);
            TraceComplete(ended, before);
        });
}

bool ShopManager::IsOnTheWay(int purchaseCode)
{
    const auto isBought = [](const PurchaseSetting::PurchaseItem* product) {
        return product && QuillvanePlugin::purchase.IsOnTheWay(product->purchaseId);
    };
    return isBought(PurchaseSetting::Instance->GetPurchaseItem(purchaseCode))
        || isBought(DiscountSettingData::GetPurchaseItem(purchaseCode));
}

void ShopManager::BuyItem(const ShopSettingData::DiamondItem& item, Action onGiven)
{
    GlobalVars::PurchaseSource = "HUD";
    Buy({ item.purchaseCode, { { .type = MergeReward::RewardType::Diamond, .count = item.diamondCount } },
            fmt::format("Shop_Diamond{}", item.diamondCount) },
        std::move(onGiven));
}

void ShopManager::BuyItem(
    const ShopSettingData::PackageItem& item, const std::string& rewardSource, Action onGiven)
{
    Buy({ .purchaseCode = item.purchaseCode,
            .gives = item.contents.mergeRewards,
            .rewardSource = rewardSource,
            .isLimited = item.buyCount > 0 },
        std::move(onGiven));
}

void ShopManager::Subscription(
    const ShopSettingData::PackageItem& item, const std::string& rewardSource, Action onGiven)
{
    Buy({ .purchaseCode = item.purchaseCode,
            .gives = item.contents.mergeRewards,
            .rewardSource = rewardSource,
            .type = PurchaseOrder::OrderType::Subscription,
            .isLimited = true },
        std::move(onGiven));
}
