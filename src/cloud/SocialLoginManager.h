#pragma once

#include "cloud/CloudLoginManager.h"
#include "cloud/social/SocialLoginAdapter.h"

enum class SocialLoginState : int { UnLogin, Failed, LoginingToSDK, LoginingToCloud, Success };

// Signs the player in with an account that he has at a platform, so that his save follows him to other
// devices.
class SocialLoginManager : public SingleInstance<SocialLoginManager> {
public:
    SocialLoginManager();

    // Asks the player's platform, then logs in to the cloud with what it answers. One of the two is called,
    // unless another sign-in begins meanwhile. Throws for a platform that the game doesn't know, and for the
    // last one when there was none.
    void Login(Action onSuccess, Action onFailed, SocialPlatform platform);

    // From the platform and the cloud. The next login there is the device's.
    void LogOut(Action onLogout = {});

    bool HasLogined() const; // also from an earlier launch
    std::string PlayerId() const; // then, and the name of his account; else ""
    SocialLoginState CurrentLoginState() const { return state; }

private:
    void OnAuthorized(PlatformAccount::Outcome outcome, const PlatformAccount::Player& player);
    void BindToCloudServer(const PlatformAccount::Player& player);
    void OnSuccess(const PlatformAccount::Player& player);
    void OnFailed();

    SocialLoginState state = SocialLoginState::UnLogin;
    SocialPlatform loginPlatform; // of the adapter
    std::shared_ptr<SocialLoginAdapter> adapter; // null for players who have never signed in
    Action successFunc, failedFunc;
};
