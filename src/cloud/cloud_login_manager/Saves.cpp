#include "cloud/CloudLoginManager.h"

void CloudLoginManager::DownLoadSave(Callback<const std::string&>, Callback<FailedResult> onError)
{
    onError(FailedResult::Failed);
}

void CloudLoginManager::UploadSave(const std::string&, Action, Callback<FailedResult> onError)
{
    onError(FailedResult::Failed);
}

void CloudLoginManager::DeleteSave(Action, Callback<FailedResult> onError)
{
    onError(FailedResult::Failed);
}
