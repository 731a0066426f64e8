#pragma once

#include "cloud/CloudLoginManager.h"

enum class SocialPlatform : int { Last = -1, Facebook = 0, Apple = 1, Google = 2 };
enum class SocialLoginState : int { UnLogin, Failed, LoginingToSDK, LoginingToCloud, Success };

// Signs the player in with an account that he has at a platform, so that his save follows him to other
// devices.
class SocialLoginManager : public SingleInstance<SocialLoginManager> {
public:
    SocialLoginManager();

    // Asks the player's platform, then logs in to the cloud with what it answers. One of the two is called,
    // in time also again: later sign-ins and failures are told to whoever asked last.
    void Login(Action onSuccess, Action onFailed, SocialPlatform platform);
    void LogOut();
    void Update(); // every frame

    bool HasLogined() const; // also from an earlier launch
    SocialLoginState CurrentLoginState() const { return state; }
    const PlatformAccount::Player& MyInfo() const { return myInfo; }

private:
    SocialLoginState state = SocialLoginState::UnLogin;
    PlatformAccount::Player myInfo;
};
