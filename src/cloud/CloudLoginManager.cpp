/*
 * Logs the player in to the cloud with a token, a platform's account or the device's own, and
 * tells the game how it went. A login begins with StartLogin, which puts a fresh user in place,
 * and its answer reaches OnLogin. From there the public data is read before OnPlayerKnown
 * announces success; failures meet in OnLoginFailed. Since currentUser changes with each login and
 * log-out, WhileCurrent can drop late answers by comparing users.
 */
#include "cloud/CloudLoginManager.h"

#include "cloud/CloudStore.h"
#include "cloud/CloudSyncManager.h"
#include "cloud/MailManager.h"
#include "cloud/SocialLoginManager.h"
#include "cloud/client/CloudInitializing.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/SafeCall.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ZazazEderidezIduvarive.h"

namespace {
constexpr const char *DeviceIdKey = "AutoGenDevicesId", *DeviceSecretKey = "DeviceAccountSecret";
constexpr const char* FirstName = "User001";
constexpr int Exists = 409, Unauthorized = 401, Forbidden = 403;

bool IsRefusal(const CloudRequestState& state)
{
    return state.responseCode == Unauthorized || state.responseCode == Forbidden;
}

// Its name is the device's, unless that one has turned out to be taken.
CloudUser::Credentials DeviceAccount()
{
    // LoginWithDevice(true) stores a name here; while there is none, the device's id serves as the
    // name.
    std::string name = Preferences::GetString(DeviceIdKey);
    // Made once and kept, since later logins must show the secret with which the account was
    // registered.
    if (SecureStore::Get(DeviceSecretKey).empty())
        SecureStore::Set(DeviceSecretKey, SecureStore::NewSecret());
    return { name.empty() ? Device::UniqueId() : name, SecureStore::Get(DeviceSecretKey), "" };
}
}

CloudLoginManager::CloudLoginManager(SyncMode mode)
    : SingleInstance(RefuseSecond { "重复的单例：CloudLoginManager" })
    , fieldSync { .mode = mode }
{
}

void CloudLoginManager::ChangeLoginState(CloudLoginState state)
{
    if (state != currLoginState && state == CloudLoginState::LoginSuccess) {
        QuillvanePlugin::GA.LogEvent("LoginTrack:Login Time", Clock::RealTime());
        // Runs before currLoginState is set, so the action still reads the state before, such as
        // Logining.
        SafeCall::Call(onLoginSuccess);
    } else if (state != currLoginState && state == CloudLoginState::LoginFailed) {
        QuillvanePlugin::GA.LogEvent("LoginTrack:Login Failed");
    }
    currLoginState = state;
    OnLoginStateChange(state);
    GameDebug::Log("CloudLoginManager", "Login:State:{}", EnumName(currLoginState));
}

void CloudLoginManager::LogOut()
{
    // With a new user in place, answers still on their way to the old one fail the check in
    // WhileCurrent.
    currentUser = std::make_shared<CloudGameUser>();
    account.clear();
    ForgetHead();
    onLoginSuccess = onLoginError = nullptr;
    CloudInitializing::SetToken("");
    ChangeLoginState(CloudLoginState::UnLogin);
}

// --- Ways to log in ---

void CloudLoginManager::AutoLogin()
{
    CloudInitializing::DetectToken();
    auto* social = SocialLoginManager::Instance();
    if (!CloudInitializing::Current().token.empty())
        LoginWithToken();
    else if (social && social->HasLogined())
        social->Login({}, {}, SocialPlatform::Last);
    else
        LoginWithDevice();
}

void CloudLoginManager::StartLogin()
{
    currentUser = std::make_shared<CloudGameUser>();
    onLoginSuccess = onLoginError = nullptr;
    ChangeLoginState(CloudLoginState::Logining);
}

void CloudLoginManager::LoginWithToken()
{
    StartLogin();
    currentUser->LoginWithToken(WhileCurrent(CloudCallback(this, &CloudLoginManager::OnLogin)));
}

void CloudLoginManager::LoginWithDevice()
{
    LoginWithDevice(false);
}

// An account whose secret this device has lost is out of reach: it gets another one, once.
void CloudLoginManager::LoginWithDevice(bool isNew)
{
    if (isNew) {
        Preferences::SetString(DeviceIdKey, SecureStore::NewSecret());
        QuillvanePlugin::GA.LogEvent("LoginTrack:ChangeAccount");
    }
    StartLogin();
    // Say the device's name is answered with 401: that is a refusal and isNew is false, so a
    // second round stores a new name and tries that. If it is refused as well, OnLogin gets the
    // answer and the login fails.
    Login(DeviceAccount(), FirstName, [this, isNew](const CloudRequestState& outcome) {
        if (IsRefusal(outcome) && !isNew)
            LoginWithDevice(true);
        else
            OnLogin(outcome);
    });
}

void CloudLoginManager::NewRegisterToLoginWithSocial(
    const PlatformAccount::Player& player, Action onSuccess, Action onError)
{
    // Comes first because it makes a new user and clears both actions; anything set before would
    // be lost.
    StartLogin();
    onLoginSuccess = std::move(onSuccess);
    onLoginError = std::move(onError);
    currentUser->Set("NewSocialUser", 1);
    Login({ player.id, player.proof, player.platform }, player.name, { this, &CloudLoginManager::OnLogin });
}

// --- Steps ---

void CloudLoginManager::Login(
    const CloudUser::Credentials& credentials, std::string_view newName, CloudCallback onEnd)
{
    currentUser->SetCredentials(credentials);
    currentUser->SetDisplayName(newName);
    currentUser->SetGameVersion();
    const Json values = CloudSyncManager::Instance()->GetNeedSyncData();
    for (const auto& [name, value] : values.items())
        currentUser->Set(name, value);

    onEnd = WhileCurrent(std::move(onEnd));
    const CloudCallback onRegistered = [this, onEnd](const CloudRequestState& outcome) {
        // 409 is no failure here: the account was made before, so the login follows just as after
        // a fresh registration.
        if (outcome.IsSuccess() || outcome.responseCode == Exists)
            currentUser->Login(onEnd);
        else
            onEnd(outcome);
    };
    currentUser->Register(WhileCurrent(onRegistered));
}

void CloudLoginManager::OnLogin(const CloudRequestState& outcome)
{
    if (!outcome.IsSuccess())
        return OnLoginFailed(IsRefusal(outcome));
    currentUser->BecomeCurrent();
    currentUser->OnFieldsChange.Add(DB::ClearCoreResourceChange);
    account = currentUser->Account();
    CloudStore::Instance()->GetGameInformation();

    const Action onKnown { this, &CloudLoginManager::OnPlayerKnown };
    // Passes false, as the server has not turned the account away: the login fails, but nobody is
    // logged out.
    const Action onError = [this] { OnLoginFailed(false); };
    CloudStore::Instance()->RefreshPublicData(currentUser, WhileCurrent(onKnown), WhileCurrent(onError));
}

// The next start is his only from here on: a login that fails half-way leaves nothing behind.
void CloudLoginManager::OnPlayerKnown()
{
    CloudInitializing::SetToken(CloudInitializing::Current().token);
    const std::string number = std::to_string(currentUser->NumberId());
    ZazazEderidezIduvarive::SetUser_player_id(number);
    ZazazEderidezIduvarive::SetUser_player_uid(number);
    // Set before LoginSuccess is announced, so listeners find the sync of fields already due.
    fieldSync.isDue = true;
    if (auto* mail = MailManager::Instance())
        mail->Load();
    ChangeLoginState(CloudLoginState::LoginSuccess);
}

void CloudLoginManager::OnLoginFailed(bool isRefused)
{
    // Taken out first, because LogOut clears both actions and the caller would not hear of a
    // refusal. It is called last, when the state has settled.
    const Action onError = std::exchange(onLoginError, nullptr);
    onLoginSuccess = nullptr;
    ChangeLoginState(CloudLoginState::LoginFailed);
    if (isRefused)
        LogOut();
    onError();
}
