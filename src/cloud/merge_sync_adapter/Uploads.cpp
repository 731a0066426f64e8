// The save goes to the cloud every few minutes of play, and at once when something important has happened.

#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "engine/core/Clock.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"
#include "tutorial/FtueManager.h"

namespace {
constexpr std::string_view Tag = "MergeSyncAdapter";
constexpr float UploadInterval = 300;
constexpr int MostFailures = 3; // in one run
}

void MergeSyncAdapter::CheckUploadToCloud()
{
    if (!isChecked || needCheck || isUploading || needUpdateApp || failedUploads >= MostFailures
        || !IsSignedIn())
        return;
    secondsSinceUpload += forceUpload ? UploadInterval : Clock::DeltaTime();
    if (secondsSinceUpload < UploadInterval || FtueManager::IsRunning() // a lesson can't be saved
        || !CanSync())
        return;
    secondsSinceUpload = 0;
    Upload();
}

void MergeSyncAdapter::Upload()
{
    DB::SetInt(UserKeys::AppVer, App::Instance()->BuildVersionNum());
    DB::SetLong(UserKeys::SyncDate, GlobalVars::TimeUtcNow());
    if (!LocalUser::Current().SaveUserData())
        return;
    transport->LogEvent("SyncToCloud:Start");
    isUploading = true;
    forceUpload = false;
    const auto onSuccess = [this] {
        isUploading = false;
        pause.Reset();
        GameDebug::Log(Tag, "上传数据成功");
        transport->LogEvent("SyncToCloud:Success");
    };
    transport->SyncDataToCloud(CloudLoginManager::Instance()->Account(), DB::LoadRawBytes(), onSuccess,
        { this, &MergeSyncAdapter::OnUploadFailed });
}

void MergeSyncAdapter::OnUploadFailed(FailedResult why)
{
    isUploading = false;
    if (why == FailedResult::Changed) {
        needCheck = forceUpload = true;
        pause.Grow(); // the answer to the check may be an old one, and the next save refused, too
    } else if (CanSync())
        ++failedUploads;
    GameDebug::Log(Tag, "上传数据失败");
    transport->LogEvent("SyncToCloud:Failed");
}
