#include "cloud/CloudGameUser.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudServerCodeEntry.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"

void CloudGameUser::SetGameVersion()
{
    Set("Device", Device::Platform());
    Set("ConfigVersion", GameBundleManager::LocalBundleVersionNum());
    if (App::Instance())
        Set("AppVer", App::Instance()->BuildVersionNum());
}

void CloudGameUser::Save(Action onSuccess, Action onError)
{
    SetGameVersion();
    // Until he has a name, his number is it.
    if (DisplayName().find("User") != std::string::npos && NumberId() > 0)
        SetDisplayName("User" + std::to_string(NumberId()));
    Update([=](const CloudRequestState& outcome) { outcome.IsSuccess() ? onSuccess() : onError(); });
}

void CloudGameUser::Clear1(const std::string& loginName, Action onSuccess, Action onFailure)
{
    const auto onEnd = [=](const Json&, const CloudRequestState& outcome) {
        if (!outcome.IsSuccess())
            return onFailure();
        CloudLoginManager::Instance()->LogOut();
        onSuccess();
    };
    CloudServerCodeEntry::Execute("clear_user1", { { "loginName", loginName } }, onEnd);
}
