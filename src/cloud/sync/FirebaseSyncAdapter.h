#pragma once

#include "cloud/sync/ICloudSyncAdapter.h"

// Keeps the save as a file that is named after the account. Some editions have always done so.
class FirebaseSyncAdapter final : public ICloudSyncAdapter {
public:
    bool IsActive() const override;
    void SyncDataToCloud(const std::string& key, const std::string& save, Action onSuccess,
        Callback<FailedResult> onFailed) override;
    void SyncDataToClient(const std::string& key, Callback<const std::string&> onSuccess,
        Callback<FailedResult> onFailed) override;
    void DeleteCloudData(const std::string& key, Action onSuccess, Action onFailed) override;
    void LogEvent(std::string_view eventName) const override;
};
