#pragma once

#include "engine/core/Json.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "sdk/outside/AppStore.h"

#include <map>
#include <string_view>

// A store for trying things out: nobody pays. It asks on a sheet of its own, and keeps a ledger beside the
// game's files as a store does on its side. A settings file says how it behaves, to see what the game makes
// of it.
class LocalStore final : public AppStore, public Object {
public:
    enum class Answer {
        Sells,
        Declines, // the payment
        Late, // longer than the game waits
        AfterRestart,
        Twice,
        Never // takes no money either
    };
    // From the next purchase on, also in later runs.
    static void SetAnswer(Answer answer);
    static std::string AnswerNames(); // as the settings file has them
    static Answer ParseAnswer(std::string_view name); // throws for another name

    // What it knows of a purchase that was paid for.
    struct Sale {
        std::string productId, transactionId, payload;
        float dollars = 0;
        bool isConfirmed = false;

        JSON_FIELDS(Sale, productId, transactionId, payload, dollars, isConfirmed)
    };
    static std::vector<Sale> Ledger(); // oldest first

    void Start(const std::vector<Product>& products, Listener& newListener) override;
    const Price* FindPrice(const std::string& productId) const override;
    void Buy(const std::string& productId, const std::string& payload) override;
    bool IsAsking() const override;
    void Confirm(const std::string& transactionId) override;
    void Restore(Callback<bool> onEnd) override;

private:
    static Routine Open(LocalStore* self);
    static Routine Deliver(LocalStore* self, Sale sale, float seconds);
    void OnAnswer(const std::string& productId, const std::string& payload, bool isAgreed);
    Sale TakeMoney(const std::string& productId, const std::string& payload) const;

    Listener* listener = nullptr;
    std::map<std::string, Price> prices;
};
