#pragma once

#include "sdk/outside/PlatformAccount.h"

#include <memory>

enum class SocialPlatform : int { Last = -1, Facebook = 0, Apple = 1, Google = 2 };

// One platform as the sign-in sees it, with what it remembers of its player from launch to launch.
class SocialLoginAdapter : public std::enable_shared_from_this<SocialLoginAdapter> {
public:
    using Outcome = PlatformAccount::Outcome;
    using Player = PlatformAccount::Player;
    using OnEnd = Callback<Outcome, const Player&>;

    // Null for a platform that the game doesn't know.
    static std::shared_ptr<SocialLoginAdapter> Make(SocialPlatform platform);
    virtual ~SocialLoginAdapter() = default;

    virtual void Authorize(OnEnd onEnd); // asks the platform, which ends once and in time
    virtual void CancelAuthorize(); // forgets the player
    void SaveAuthorizeState(const std::string& id) const;
    std::string PlayerId() const; // "" without one
    bool IsAuthorizedValid() const { return !PlayerId().empty(); }

protected:
    SocialLoginAdapter(PlatformAccount& of, const char* idKey)
        : account(of)
        , playerKey(idKey)
    {
    }
    virtual void Report(Outcome outcome) const = 0;

    PlatformAccount& account;

private:
    const char* playerKey;
};
