#include "cloud/MergeSyncAdapter.h"

MergeSyncAdapter::MergeSyncAdapter()
    : SingleInstance(RefuseSecond { "重复的单例：MergeSyncAdapter" })
{
}

MergeSyncAdapter::~MergeSyncAdapter() = default;

void MergeSyncAdapter::Update() { }

void MergeSyncAdapter::SetNeedSyncToClient(bool, Callback<bool> onCheckSyncToClientFinish)
{
    onCheckSyncToClientFinish(false);
}

void MergeSyncAdapter::ForceUploadToCloud() { }

void MergeSyncAdapter::SyncDataToClient() { }

void MergeSyncAdapter::SyncDataToClient(const std::string&) { }

void MergeSyncAdapter::DeleteCloudData(const std::string&) { }

bool MergeSyncAdapter::IsWaitingSync() const
{
    return false;
}

void MergeSyncAdapter::TryAddLoginPop() { }
