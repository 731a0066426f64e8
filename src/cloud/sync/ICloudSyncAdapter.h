#pragma once

#include "engine/core/Action.h"

#include <cstdint>
#include <string>

// Why a save did not get to the cloud, or from it.
enum class FailedResult : std::uint8_t {
    Failed,
    EmptyData, // there is no save of this account
    Changed // another device has saved since: look at its save first
};

// A way for the save to the cloud and back.
class ICloudSyncAdapter {
public:
    virtual ~ICloudSyncAdapter() = default;

    virtual bool IsActive() const = 0;
    // Exactly one of the callbacks is called, on the main thread. `key` is the account's login name.
    virtual void SyncDataToCloud(
        const std::string& key, const std::string& save, Action onSuccess, Callback<FailedResult> onFailed)
        = 0;
    virtual void SyncDataToClient(
        const std::string& key, Callback<const std::string&> onSuccess, Callback<FailedResult> onFailed)
        = 0;
    virtual void DeleteCloudData(const std::string& key, Action onSuccess = {}, Action onFailed = {}) = 0;
    virtual void LogEvent(std::string_view) const { } // what becomes of the save; not every way reports it
};
