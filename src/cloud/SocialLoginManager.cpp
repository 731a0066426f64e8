/*
 * Signs the player in with a platform in two steps: the platform's adapter authorizes him, then
 * the cloud login is bound to the player it reports. The state follows these steps and ends in
 * Success or Failed, and one of the caller's two callbacks is run last. Only a success stores the
 * platform, which is how the next start finds its adapter again.
 */
#include "cloud/SocialLoginManager.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "framework/SafeCall.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

namespace {
using enum SocialLoginState;

constexpr const char* PlatformKey = "SocialLoginType"; // of the last success

// Gives Last when no success is stored.
SocialPlatform LastPlatform()
{
    return static_cast<SocialPlatform>(
        Preferences::GetInt(PlatformKey, static_cast<int>(SocialPlatform::Last)));
}
}

SocialLoginManager::SocialLoginManager()
    : SingleInstance(RefuseSecond { "重复的单例!" })
    , loginPlatform(LastPlatform())
    , adapter(SocialLoginAdapter::Make(loginPlatform))
{
}

bool SocialLoginManager::HasLogined() const
{
    return adapter && adapter->IsAuthorizedValid();
}

std::string SocialLoginManager::PlayerId() const
{
    return adapter ? adapter->PlayerId() : "";
}

void SocialLoginManager::Login(Action onSuccess, Action onFailed, SocialPlatform platform)
{
    // Last stands for the platform of the last success. If there is no adapter for the result, the
    // throw comes before any state has changed.
    if (platform == SocialPlatform::Last)
        platform = LastPlatform();
    const auto asked = SocialLoginAdapter::Make(platform);
    if (!asked)
        throw std::logic_error("错误的SocialLoginAdapter:EmptyAdapter");
    if (state == Success && platform == loginPlatform)
        return onSuccess();

    // All of this is set before Authorize, so an answer that comes at once finds it ready. The
    // callbacks of a login still under way are overwritten and not called.
    state = LoginingToSDK;
    loginPlatform = platform;
    adapter = asked;
    successFunc = std::move(onSuccess);
    failedFunc = std::move(onFailed);
    CloudLoginManager::Instance()->LogOut();
    QuillvanePlugin::GA.LogEvent("SocialLogin:Request Login");
    adapter->Authorize(
        [this, asked](PlatformAccount::Outcome outcome, const PlatformAccount::Player& player) {
            // An answer counts only while its adapter is the current one, so it is dropped after
            // LogOut.
            if (asked == adapter)
                OnAuthorized(outcome, player);
        });
}

void SocialLoginManager::LogOut(Action onLogout)
{
    state = UnLogin;
    Preferences::Delete(PlatformKey);
    // The adapter is taken out before it is cancelled, so an answer during the cancelling already
    // fails the comparison in Login.
    if (const auto left = std::exchange(adapter, nullptr)) // an answer that it still gets is too late
        left->CancelAuthorize();
    CloudLoginManager::Instance()->LogOut();
    onLogout();
}

void SocialLoginManager::OnAuthorized(PlatformAccount::Outcome outcome, const PlatformAccount::Player& player)
{
    if (outcome == PlatformAccount::Outcome::Success)
        BindToCloudServer(player);
    else
        OnFailed();
}

void SocialLoginManager::BindToCloudServer(const PlatformAccount::Player& player)
{
    state = LoginingToCloud;
    QuillvanePlugin::GA.LogEvent("SocialLogin:StartBind");
    LocalUser::Current().SetNickName(player.name);
    const auto onError = [this] {
        QuillvanePlugin::GA.LogEvent("SocialLogin:RegisterToKiiFailed");
        OnFailed();
    };
    // The player is copied into the callback, as the reference may no longer hold when the server
    // answers.
    CloudLoginManager::Instance()->NewRegisterToLoginWithSocial(
        player, [this, player] { OnSuccess(player); }, onError);
}

void SocialLoginManager::OnSuccess(const PlatformAccount::Player& player)
{
    state = Success;
    QuillvanePlugin::GA.LogEvent("SocialLogin:Logined");
    Preferences::SetInt(PlatformKey, static_cast<int>(loginPlatform));
    adapter->SaveAuthorizeState(player.id);
    CloudLoginManager::Instance()->TakePlatformHead(player.headUrl);
    // The other callback is dropped, and the caller is told last, when state, platform and
    // authorization are all in place.
    failedFunc = nullptr;
    SafeCall::Call(successFunc);
}

// Who was signed in and could only not be reached stays so, and is asked again at the next start. For
// everyone else the device's account takes over.
void SocialLoginManager::OnFailed()
{
    state = Failed;
    successFunc = nullptr;
    CloudLoginManager& cloud = *CloudLoginManager::Instance();
    const bool isOutOfReach
        = cloud.currLoginState == CloudLoginState::LoginFailed || Device::Network() == Reachability::None;
    // Must be asked before CancelAuthorize, while the adapter can still tell whether he was signed
    // in. A valid authorization without a network keeps the stored platform; a refusal with the
    // network up clears it and logs in with the device.
    if (!HasLogined() || !isOutOfReach) {
        Preferences::Delete(PlatformKey);
        adapter->CancelAuthorize();
        cloud.LogOut();
        cloud.LoginWithDevice();
    }
    SafeCall::Call(failedFunc);
}
