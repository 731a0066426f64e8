#pragma once

#include "cloud/CloudGameUser.h"
#include "framework/SingleInstance.h"

enum class CloudLoginState : int { UnLogin, LoginFailed, Logining, LoginSuccess };

// Signs the player in to the cloud.
class CloudLoginManager : public SingleInstance<CloudLoginManager> {
public:
    CloudLoginManager()
        : SingleInstance(KeepFirst {})
    {
    }

    CloudLoginState currLoginState = CloudLoginState::UnLogin;

    CloudGameUser& CurrentUser() { return currentUser; }

private:
    CloudGameUser currentUser;
};
