#include "cloud/sync/QVCloudSyncAdapter.h"

#include "cloud/CloudLoginManager.h"

bool QVCloudSyncAdapter::IsActive() const
{
    return CloudLoginManager::Instance()->currLoginState == CloudLoginState::LoginSuccess;
}

void QVCloudSyncAdapter::SyncDataToCloud(
    const std::string&, const std::string& save, Action onSuccess, Callback<FailedResult> onFailed)
{
    CloudLoginManager::Instance()->UploadSave(save, std::move(onSuccess), std::move(onFailed));
}

void QVCloudSyncAdapter::SyncDataToClient(
    const std::string&, Callback<const std::string&> onSuccess, Callback<FailedResult> onFailed)
{
    CloudLoginManager::Instance()->DownLoadSave(std::move(onSuccess), std::move(onFailed));
}

void QVCloudSyncAdapter::DeleteCloudData(const std::string&, Action onSuccess, Action onFailed)
{
    CloudLoginManager::Instance()->DeleteSave(std::move(onSuccess), [onFailed](FailedResult) { onFailed(); });
}
