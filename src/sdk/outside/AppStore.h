#pragma once

#include "engine/core/Action.h"

#include <string>
#include <vector>

// The store that sells the game's products for money. It remembers who has paid: a purchase that the game has
// not confirmed is delivered again after each start.
class AppStore {
public:
    enum class ProductKind { Consumable, NonConsumable, Subscription };
    struct Product {
        std::string id;
        ProductKind kind = ProductKind::Consumable;
    };
    struct Price {
        std::string text; // as the player's country writes it
        std::string currencyCode;
    };
    // Paid for.
    struct Purchase {
        std::string productId, transactionId;
        std::string payload; // what Buy was given; blank when the store has lost it
        std::string receipt;
    };
    enum class Failure {
        UserCancelled,
        PaymentDeclined,
        ProductUnavailable,
        ExistingPurchasePending,
        Unknown
    };

    // What it tells, on the main thread.
    class Listener {
    public:
        virtual void OnInitialized() = 0;
        virtual void OnInitializeFailed(const std::string& reason) = 0;
        virtual void OnPurchased(const Purchase& purchase) = 0;
        virtual void OnPurchaseFailed(const std::string& payload, Failure reason) = 0;

    protected:
        ~Listener() = default;
    };

    virtual ~AppStore() = default;
    virtual void Start(const std::vector<Product>& products, Listener& listener) = 0; // again after a failure
    virtual const Price* FindPrice(const std::string& productId) const = 0; // null for what it does not sell
    virtual void Buy(const std::string& productId, const std::string& payload) = 0; // it asks the player
    virtual bool IsAsking() const = 0; // its own screen is in front of the game
    virtual void Confirm(const std::string& transactionId) = 0; // the player has his goods for good
    // Delivers once more what he owns for good and what he is subscribed to. False when it can't.
    virtual void Restore(Callback<bool> onEnd) = 0;
};
