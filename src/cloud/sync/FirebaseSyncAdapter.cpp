#include "cloud/sync/FirebaseSyncAdapter.h"

#include "cloud/CloudLoginManager.h"
#include "framework/GameDebug.h"
#include "framework/tools/EnumName.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

namespace {
using Outcome = FileStorage::Outcome;

constexpr std::size_t maxAllowedSize = 1 << 20; // of a file that can be read back

FileStorage& Files()
{
    return *OutsideServices::Current().files;
}

void Log(const char* what, Outcome outcome)
{
    if (outcome != Outcome::Success)
        GameDebug::LogError("FirebaseStorageSyncManager", "{} {}", what, EnumName(outcome));
}

FailedResult WhyOf(Outcome outcome)
{
    if (outcome == Outcome::NotFound)
        return FailedResult::EmptyData;
    return outcome == Outcome::Changed ? FailedResult::Changed : FailedResult::Failed;
}
}

bool FirebaseSyncAdapter::IsActive() const
{
    return QuillvanePlugin::Firebase.Active()
        && CloudLoginManager::Instance()->currLoginState == CloudLoginState::LoginSuccess;
}

void FirebaseSyncAdapter::SyncDataToCloud(
    const std::string& key, const std::string& save, Action onSuccess, Callback<FailedResult> onFailed)
{
    const auto onEnd = [=](Outcome outcome) {
        Log("SyncDataToCloud", outcome);
        outcome == Outcome::Success ? onSuccess() : onFailed(WhyOf(outcome));
    };
    if (save.size() > maxAllowedSize)
        onEnd(Outcome::Failed);
    else
        Files().Write(key, save, onEnd);
}

void FirebaseSyncAdapter::SyncDataToClient(
    const std::string& key, Callback<const std::string&> onSuccess, Callback<FailedResult> onFailed)
{
    Files().Read(key, maxAllowedSize, [=](Outcome outcome, const std::string& save) {
        Log("SyncDataToClient", outcome);
        outcome == Outcome::Success ? onSuccess(save) : onFailed(WhyOf(outcome));
    });
}

void FirebaseSyncAdapter::DeleteCloudData(const std::string& key, Action onSuccess, Action onFailed)
{
    Files().Delete(key, [=](Outcome outcome) {
        Log("DeleteCloudData", outcome);
        outcome == Outcome::Success ? onSuccess() : onFailed();
    });
}

void FirebaseSyncAdapter::LogEvent(std::string_view eventName) const
{
    QuillvanePlugin::GA.LogEvent(eventName);
}
