#pragma once

#include "cloud/CloudGameUser.h"
#include "cloud/client/CloudObject.h"
#include "cloud/sync/ICloudSyncAdapter.h"
#include "framework/SingleInstance.h"
#include "sdk/outside/PlatformAccount.h"

enum class CloudLoginState : int { UnLogin, LoginFailed, Logining, LoginSuccess };

// Signs the player in to the cloud: by himself with an account that belongs to his device, or with one that
// belongs to his account at a platform. Nothing in the game waits for it.
class CloudLoginManager : public SingleInstance<CloudLoginManager> {
public:
    // When single fields of the player's record are merged with those of his account.
    enum class SyncMode { Always, Never, OnlySocial };

    explicit CloudLoginManager(SyncMode syncMode = SyncMode::Never);

    CloudLoginState currLoginState = CloudLoginState::UnLogin;
    Event<CloudLoginState> OnLoginStateChange; // also when the same state is reported again

    // There is always one, also before a login. A log-out or another login makes a new one.
    CloudGameUser& CurrentUser() { return *currentUser; }
    const std::string& Account() const { return account; } // the login name; "" without a login
    const std::string& DeviceIdAccount() const { return deviceIdAccount; }

    void AutoLogin(); // in the background, with whatever it can
    // With the account of a player whom a platform vouches for; it is made at his first time.
    // `onSuccess` comes with LoginSuccess; `onError` or LoginFailed tell that it came to nothing.
    void NewRegisterToLoginWithSocial(
        const PlatformAccount::Player& player, Action onSuccess, Action onError);
    void LogOut();

    // True when it has begun to take over the record from the server.
    bool SyncDataToClient();
    void UploadUserData(Action onSuccess = {}, Action onError = {}); // soon, together with what else changes
    void Update(); // every frame

    // --- The account's copy of the save, in cloud_login_manager/Saves.cpp ---
    void DownLoadSave(Callback<const std::string&> onSuccess, Callback<FailedResult> onError);
    void UploadSave(const std::string& save, Action onSuccess, Callback<FailedResult> onError);
    void DeleteSave(Action onSuccess, Callback<FailedResult> onError);

private:
    std::shared_ptr<CloudGameUser> currentUser = std::make_shared<CloudGameUser>();
    std::string account, deviceIdAccount;
    SyncMode syncMode;

    struct SavedObject {
        std::string owner; // the id of the user to whom it belongs
        CloudObject object;
    };
    std::optional<SavedObject> userSaved; // as the last download found it
};
