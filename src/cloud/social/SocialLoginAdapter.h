#pragma once

#include "sdk/outside/PlatformAccount.h"

// One platform as the sign-in sees it, with what it remembers of its player from launch to launch.
class SocialLoginAdapter {
public:
    virtual ~SocialLoginAdapter() = default;

    virtual std::string Name() const = 0; // of the class: it begins the names of what is stored
    virtual void Authorize(Callback<PlatformAccount::Outcome, const PlatformAccount::Player&> onEnd) = 0;
    virtual void CancelAuthorize() = 0;
    virtual bool IsAuthorizedValid() const = 0;
    virtual std::string GetSocialLoginID() const = 0; // the account's login name
    virtual void SaveAuthorizeState() = 0;
};
