/*
 * Sends the player's account to the cloud, has it cleared there, and looks up his used codes. Save
 * stamps device and versions before it updates; both Clear methods end in ClearBy, which logs out
 * once the server has agreed.
 */
#include "cloud/CloudGameUser.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/client/CloudServerCodeEntry.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"

const CloudUserUseCode* CloudGameUser::FindUseCode(const std::string& code) const
{
    const auto found = std::ranges::find(UseCodes, code, &CloudUserUseCode::RewordCode);
    // The pointer leads into UseCodes, so it may dangle once a code is added there.
    return found == UseCodes.end() ? nullptr : &*found;
}

void CloudGameUser::SetShareDataBucket(const CloudBucket& bucket)
{
    // Has to come first: CreatePublicData takes shareBucket.value(), which throws while no bucket
    // is set.
    shareBucket = bucket;
    PublicData = CreatePublicData<CloudUserPublicData>();
}

void CloudGameUser::SetGameVersion()
{
    Set("Device", Device::Platform());
    Set("ConfigVersion", GameBundleManager::LocalBundleVersionNum());
    if (App::Instance())
        Set("AppVer", App::Instance()->BuildVersionNum());
}

// A display name such as "User001" with number 57 goes out as "User57"; with number 0 it stays.
void CloudGameUser::Save(Action onSuccess, Action onError)
{
    SetGameVersion();
    // Until he has a name, his number is it.
    if (DisplayName().find("User") != std::string::npos && NumberId() > 0)
        SetDisplayName("User" + std::to_string(NumberId()));
    Update([=](const CloudRequestState& outcome) {
        if (!outcome.IsSuccess())
            return onError();
        GameDebug::Log("Cloud", "upload user data to server complete!");
        onSuccess();
    });
}

void CloudGameUser::Clear(Action onSuccess, Action onFailure)
{
    ClearBy("clear_user", { { "userid", UserId() } }, std::move(onSuccess), std::move(onFailure));
}

void CloudGameUser::Clear1(const std::string& loginName, Action onSuccess, Action onFailure)
{
    GameDebug::Log("CloudData", "Delete:" + loginName);
    ClearBy("clear_user1", { { "loginName", loginName } }, std::move(onSuccess), std::move(onFailure));
}

void CloudGameUser::ClearBy(const char* serverFunction, const Json& whom, Action onSuccess, Action onFailure)
{
    // Holds copies of both actions and leaves this object alone, as LogOut replaces the current
    // user and may free it.
    const auto onEnd = [=](const Json&, const CloudRequestState& outcome) {
        if (!outcome.IsSuccess())
            return onFailure();
        CloudLoginManager::Instance()->LogOut();
        onSuccess();
    };
    CloudServerCodeEntry::Execute(serverFunction, whom, onEnd);
    ClearCustomerData(true);
}
