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

    // Each login puts an end to the one before. When the server can't be reached, the next start tries again;
    // only an account that it refuses is forgotten.
    void AutoLogin(); // in the background, with whatever it can
    void LoginWithDevice();
    // With the account of a player whom a platform vouches for; it is made at his first time.
    // `onSuccess` comes with LoginSuccess, `onError` after LoginFailed.
    void NewRegisterToLoginWithSocial(
        const PlatformAccount::Player& player, Action onSuccess, Action onError);
    void LogOut();

    // --- Single fields, in cloud_login_manager/Fields.cpp ---
    // True when it has taken over the record from the server.
    bool SyncDataToClient();
    void UploadUserData(Action onSuccess = {}, Action onError = {}); // soon, together with what else changes
    void Update(); // every frame

    // --- The account's copy of the save, in cloud_login_manager/Saves.cpp ---
    void DownLoadSave(Callback<const std::string&> onSuccess, Callback<FailedResult> onError);
    void UploadSave(const std::string& save, Action onSuccess, Callback<FailedResult> onError);
    void DeleteSave(Action onSuccess, Callback<FailedResult> onError);

    // --- Pictures of players, as files, in cloud_login_manager/Heads.cpp ---
    // "" for one that can't be had. Each is loaded once.
    void DownLoadHead(const std::string& url, Callback<const std::string&> onEnd);
    const std::string& MyHeadImg() const { return head; } // the player's own; "" for none
    void SetMyHeadImg(const std::string& picture);
    Event<> OnDownloadHead; // his own has come
    void TakePlatformHead(const std::string& url); // where his platform has it; "" for nowhere
    void UploadHeadImage(const std::string& jpeg, Action onEnd); // for others to see

private:
    void ChangeLoginState(CloudLoginState state);
    void StartLogin();
    void LoginWithToken();
    // Makes the account, if need be, and logs in to it.
    void Login(const CloudUser::Credentials& credentials, std::string_view newName, CloudCallback onEnd);
    void LoginWithDevice(bool isNew);
    void OnLogin(const CloudRequestState& outcome);
    void OnPlayerKnown();
    void OnLoginFailed(bool isRefused);
    // Answers to a login that has been given up change nothing.
    template <class... Args> Callback<Args...> WhileCurrent(Callback<Args...> onEnd) const
    {
        return [this, user = currentUser, onEnd](Args... args) {
            if (user == currentUser)
                onEnd(args...);
        };
    }

    bool MaySyncFields() const;

    static Routine LoadHead(CloudLoginManager* self, std::string url);
    void ForgetHead();

    std::shared_ptr<CloudGameUser> currentUser = std::make_shared<CloudGameUser>();
    std::string account;
    Action onLoginSuccess, onLoginError;

    struct FieldSync {
        SyncMode mode;
        bool isDue = false, isDone = false;
        bool isUploading = false; // or about to
        float uploadTime = 0; // when it is about to; else 0
        Action onSuccess, onError;
    } fieldSync;

    struct SavedObject {
        std::string owner; // the id of the user to whom it belongs
        CloudObject object;
    };
    std::optional<SavedObject> userSaved; // as the last download found it

    struct WebImg {
        std::string img; // "" until it has come
        Event<const std::string&> waiting;
    };
    std::map<std::string, WebImg> downLoadHeadMap; // by address
    std::string head;
};
