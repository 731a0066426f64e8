#pragma once

#include "engine/core/Action.h"
#include "shop/ShopSettingData.h"
#include "shop/purchases/PurchaseOrder.h"

// The game's side of purchases with money. Every offer is bought here:
//     GlobalVars::PurchaseSource = "StartGiftInHud";
//     ShopManager::Buy({ settings.purchaseId, settings.rewards.mergeRewards, "StarterGift" }, [] {
//         GameRewardManager::Instance()->Show(WindowMode::Pop);
//     });
// `onGiven` runs only for a player who has paid, who then has the goods already: they are credited, the sale
// is counted with its offer and both are saved. It shows them: the reward batch holds them, and is to be
// shown or ended. A purchase that comes without its buyer, after a restart for instance, is shown by
// OnSupplement.
class ShopManager {
public:
    ShopManager() = delete;

    struct Offer {
        int purchaseCode = 0; // of the normal product; who has a discount gets the cheaper one
        std::vector<MergeReward> gives;
        std::string rewardSource; // names the occasion for analytics
        PurchaseOrder::OrderType type = PurchaseOrder::OrderType::Normal;
        bool isLimited = false; // there are only so many: while one is on its way, no other is for sale
        Ticks end = 0; // of the offer, when what is sold belongs to this one alone
    };
    // Shows the waiting window, and a message when it comes to nothing.
    static void Buy(const Offer& offer, Action onGiven);
    // Somebody is buying it, at whatever price, or has paid and the goods are still to come.
    static bool IsOnTheWay(int purchaseCode);

    // The shop's rows.
    static void BuyItem(const ShopSettingData::DiamondItem& item, Action onGiven);
    static void BuyItem(
        const ShopSettingData::PackageItem& item, const std::string& rewardSource, Action onGiven);
    static void Subscription(
        const ShopSettingData::PackageItem& item, const std::string& rewardSource, Action onGiven);

    // --- For the purchase layer ---
    // Finds the goods of an order of which only the product is known.
    static void OnRefillOrder(PurchaseOrder& order);
    // Credits them, and counts the sale with its offer. False, and nothing happens, when there are none.
    static bool Give(const PurchaseOrder& order);
    // Shows what was given without the buyer.
    static void OnSupplement();
};
