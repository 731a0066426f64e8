#pragma once

#include "engine/core/Action.h"

#include <string>

// The player's account in the cloud.
class CloudGameUser {
public:
    const std::string& Account() const { return account; } // login name
    // Deletes what the cloud keeps of an account. Exactly one of the two is called.
    void Clear1(const std::string& loginName, Action onSuccess, Action onFailure) { onFailure(); }

private:
    std::string account;
};
