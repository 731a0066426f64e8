// Single fields of the player's record, on their way to his account and back.

#include "cloud/CloudLoginManager.h"
#include "cloud/CloudSyncManager.h"
#include "cloud/SocialLoginManager.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "framework/SafeCall.h"

// The record is gathered this long after the call, so changes made shortly afterwards still go
// along: a call at 10 s is sent from 10.25 s on.
static constexpr float GatherTime = 0.25f; // seconds

// A newer build may have written what this one doesn't understand.
static bool IsOfNewerBuild(const CloudUser& user)
{
    // A record without "AppVer" counts as 0 and so never as newer.
    return user.Get<int>("AppVer") > App::Instance()->BuildVersionNum();
}

bool CloudLoginManager::MaySyncFields() const
{
    return fieldSync.mode == SyncMode::Always
        || (fieldSync.mode == SyncMode::OnlySocial && SocialLoginManager::Instance()->HasLogined());
}

bool CloudLoginManager::SyncDataToClient()
{
    // The order matters: while syncing is not allowed, isDue stays set for a later try. Once
    // allowed, it is used up, even if the record then proves too new.
    if (!MaySyncFields() || !std::exchange(fieldSync.isDue, false))
        return false;
    if (IsOfNewerBuild(*currentUser)) {
        GameDebug::LogError("Cloud", "client app is low version! sync data fail!");
        return false;
    }
    CloudSyncManager::Instance()->SyncDataToClient(*currentUser);
    // Opens the way for UploadUserData, which refuses until the account's data has been taken over
    // here.
    fieldSync.isDone = true;
    currentUser->SetLoginTime(currentUser->ServerTime());
    return true;
}

void CloudLoginManager::UploadUserData(Action onSuccess, Action onError)
{
    // A call that is refused here is dropped, and neither of its callbacks runs.
    if (currLoginState != CloudLoginState::LoginSuccess || !fieldSync.isDone || fieldSync.isUploading
        || IsOfNewerBuild(*currentUser))
        return;
    fieldSync.isUploading = true;
    fieldSync.uploadTime = Clock::GameTime() + GatherTime;
    fieldSync.onSuccess = std::move(onSuccess);
    fieldSync.onError = std::move(onError);
}

void CloudLoginManager::Update()
{
    // An uploadTime of 0 means that nothing is planned. A planned upload stays planned while
    // syncing or the login state forbids it.
    if (fieldSync.uploadTime == 0 || Clock::GameTime() < fieldSync.uploadTime || !MaySyncFields()
        || currLoginState != CloudLoginState::LoginSuccess)
        return;
    // Cleared before saving, or the next Update would send again. isUploading holds off new calls
    // until the answer.
    fieldSync.uploadTime = 0;
    CloudSyncManager::Instance()->SyncDataToCloud(*currentUser);
    // One lambda serves both outcomes, with a member pointer choosing the callback. The flag falls
    // first, so the callback finds the upload ended.
    const auto end = [this](Action FieldSync::*answer) {
        return [this, answer] {
            fieldSync.isUploading = false;
            SafeCall::Call(fieldSync.*answer);
        };
    };
    currentUser->Save(end(&FieldSync::onSuccess), end(&FieldSync::onError));
}
