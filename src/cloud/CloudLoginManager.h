#pragma once

#include "cloud/CloudGameUser.h"
#include "framework/SingleInstance.h"

enum class CloudLoginState : int { UnLogin, LoginFailed, Logining, LoginSuccess };

// Signs the player in to the cloud.
class CloudLoginManager : public SingleInstance<CloudLoginManager> {
public:
    // Whether the player's record is kept the same on all his devices.
    enum class SyncMode { Always, Never, OnlySocial };

    explicit CloudLoginManager(SyncMode syncMode = SyncMode::Never)
        : SingleInstance(KeepFirst {})
    {
    }

    CloudLoginState currLoginState = CloudLoginState::UnLogin;
    Event<CloudLoginState> OnLoginStateChange;

    // Signs in by itself, in the background.
    void AutoLogin(const std::string& account) { }
    // True when it has begun to take over the record from the server.
    bool SyncDataToClient() { return false; }
    void UploadUserData() { }
    void Update() { } // every frame

    CloudGameUser& CurrentUser() { return currentUser; }

private:
    CloudGameUser currentUser;
};
