#pragma once

#include "sdk/outside/PlatformAccount.h"

// A platform that tools/local_services plays.
class LocalPlatformAccount final : public PlatformAccount {
public:
    explicit LocalPlatformAccount(std::string platformName)
        : platform(std::move(platformName))
    {
    }

    void SignIn(Callback<Outcome, const Player&> onEnd) override;
    void SignOut() override;
    bool IsSignedIn() const override;

private:
    std::string platform;
};
