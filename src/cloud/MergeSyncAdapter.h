#pragma once

#include "cloud/sync/ICloudSyncAdapter.h"
#include "framework/SingleInstance.h"

#include <memory>

// Keeps a copy of the save in the cloud for players who have signed in with a platform, and offers it to them
// where it is further on than the device.
class MergeSyncAdapter : public SingleInstance<MergeSyncAdapter> {
public:
    MergeSyncAdapter();
    ~MergeSyncAdapter();

    void Update(); // every frame
    // Looks at the cloud's copy soon, and tells whether it will be offered.
    void SetNeedSyncToClient(bool value, Callback<bool> onCheckSyncToClientFinish = {});
    void ForceUploadToCloud(); // as soon as it may
    void SyncDataToClient(); // takes in the copy that waits; the player has agreed
    void SyncDataToClient(const std::string& userId); // the same without asking, then quits: for developers
    void DeleteCloudData(const std::string& account);
    bool IsWaitingSync() const; // a copy is to be offered, or waits for the player's answer

    void TryAddLoginPop(); // invites the player to sign in, now and then

private:
    std::unique_ptr<ICloudSyncAdapter> transport;
};
