#pragma once

#include "engine/core/Action.h"
#include "engine/core/Clock.h"

#include <string>

// The player's account in the cloud.
class CloudGameUser {
public:
    const std::string& Account() const { return account; } // login name
    Ticks ServerTimeSpan() const { return 0; } // how far the server's clock is ahead of this one
    Ticks ServerTime() const { return Clock::UtcNow() + ServerTimeSpan(); } // UTC
    // Deletes what the cloud keeps of an account. Exactly one of the two is called.
    void Clear1(const std::string& loginName, Action onSuccess, Action onFailure) { onFailure(); }

private:
    std::string account;
};
