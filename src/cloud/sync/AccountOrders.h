#pragma once

#include "cloud/client/CloudObject.h"
#include "cloud/sync/GrowingPause.h"
#include "framework/SingleInstance.h"
#include "shop/purchases/PaidOrders.h"

enum class CloudLoginState : int;

// Keeps what the player's account has paid for in the cloud, so that all his devices know it. The server has each
// order once, whoever sends it: what one account has, no other gets.
class AccountOrders : public SingleInstance<AccountOrders> {
public:
    AccountOrders();
    ~AccountOrders();

    void Update(); // every frame

private:
    void OnLoginStateChange(CloudLoginState state);
    void Load(const std::string& account);
    void OnLoaded(const std::vector<CloudObject>& found, const std::string& account);
    void Send(PaidOrder order, const std::string& account);

    bool isKnown = false; // the account's list, as this login found it
    bool isAsking = false;
    float lookTime = 0; // of the next look at what is to be done
    std::string refused; // a transaction that an account has already: this one, or another
    GrowingPause pause;
};
