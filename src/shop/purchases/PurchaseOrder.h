#pragma once

#include "engine/core/Clock.h"
#include "merging/MergeReward.h"
#include "shop/purchases/PurchaseSetting.h"

#include <string>
#include <vector>

// One purchase with money, from the tap to the goods. It is kept on the device until nothing can lose them.
struct PurchaseOrder {
    enum class OrderState : int {
        None,
        Waiting, // for the store, or for a moment in which the goods can be given
        Complete,
        Cancel,
        Error
    };
    enum class OrderType : int { Normal, Subscription };

    std::string title; // the product's name
    std::string orderId; // ours; the store gives it back with its answer
    std::string purchaseId; // the product, as the store calls it
    int purchaseCode = 0; // and as the game's settings do; 0 when nobody knows
    std::vector<MergeReward> gives;
    OrderState state = OrderState::None;
    OrderType type = OrderType::Normal;
    float price = 0; // dollars, as configured
    bool isSupplement = false; // it came without the buyer: late, after a restart, or unknown to this device
    std::string currencyCode; // of the store's price
    std::string purchaseSource; // where it was bought, for analytics
    std::string rewardSource; // what gives the goods, for analytics
    std::string transactionID; // the store's; blank until the player has paid
    Ticks offerEnd = 0; // of its season or piggy bank; 0 for other products, and when nobody knows
    bool wasGiven = false; // the player has had it already, but this save lacks it

    PurchaseOrder(); // with a new id
    explicit PurchaseOrder(const PurchaseSetting::PurchaseItem* product); // null for an unknown one

    bool IsPaid() const { return !transactionID.empty(); }
    float GetUSDPrice() const; // what the player's country really pays

    JSON_FIELDS(PurchaseOrder, title, orderId, purchaseId, purchaseCode, gives, state, type, price,
        isSupplement, currencyCode, purchaseSource, rewardSource, transactionID, offerEnd, wasGiven)
};
