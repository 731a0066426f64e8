#pragma once

#include "cloud/sync/GrowingPause.h"
#include "cloud/sync/ICloudSyncAdapter.h"
#include "cloud/sync/SaveProgress.h"
#include "engine/core/Routine.h"
#include "framework/SingleInstance.h"
#include "shop/purchases/PurchaseManager.h"

#include <memory>
#include <optional>

enum class CloudLoginState : int;

// Keeps a copy of the save in the cloud for players who have signed in with a platform, and offers it to them
// where it is further on than the device. A player's devices never overwrite what they have not seen: after
// each login, and whenever another one was faster, the copy is looked at before anything is sent.
class MergeSyncAdapter : public SingleInstance<MergeSyncAdapter> {
public:
    MergeSyncAdapter();
    ~MergeSyncAdapter();

    void Update(); // every frame
    // Looks at the cloud's copy soon, and tells whether it will be offered.
    void SetNeedSyncToClient(bool value, Callback<bool> onCheckSyncToClientFinish = {});
    void ForceUploadToCloud() { forceUpload = true; } // as soon as it may
    void SyncDataToClient(); // takes in the copy that waits; the player has agreed
    void SyncDataToClient(const std::string& userId); // the same without asking, then quits: for developers
    void DeleteCloudData(const std::string& account);
    bool IsWaitingSync() const { return copy.has_value(); } // to be offered, or for the player's answer
    // The cloud may have one that is further on than the device's.
    bool MayReplaceSave() const
    {
        return copy || isDownloading || (needCheck && pause.IsOver() && IsSignedIn());
    }

    void TryAddLoginPop(); // invites the player to sign in, now and then

private:
    struct Copy {
        std::string account, save;
        SaveProgress progress;
    };

    void OnPurchase(const PurchaseManager::PurchaseOrder& order);
    void OnLoginStateChange(CloudLoginState state);
    bool IsSignedIn() const;
    bool CanSync() const; // is a question to the phone: not for every frame

    // --- Looking at the cloud's copy (merge_sync_adapter/Checks.cpp) ---
    void CheckSyncToClient();
    Routine Compare(Copy found, Callback<bool> onEnd);
    void OnNoCopy(FailedResult why);
    void OnUnreadable();
    static void CheckSendLoginReward();

    // --- Sending the save (merge_sync_adapter/Uploads.cpp) ---
    void CheckUploadToCloud();
    void Upload();
    void OnUploadFailed(FailedResult why);

    // --- Offering the copy and taking it in (merge_sync_adapter/TakingIn.cpp) ---
    void CheckPopSyncWindow();
    void PopTipSyncWindow();
    static bool TakeIn(const std::string& save);
    static void ReloadRuntimeData();

    std::unique_ptr<ICloudSyncAdapter> transport;

    bool needCheck = false, isDownloading = false;
    bool isChecked = false; // the cloud's copy may be replaced
    int failedChecks = 0;
    bool isUnreadable = false; // the last copy that came
    GrowingPause pause; // before the next look at what another device has sent
    Callback<bool> onCheckFinish;
    Routine comparison;

    std::optional<Copy> copy; // it is further on than this device
    bool isAsking = false;

    bool forceUpload = false, isUploading = false;
    bool needUpdateApp = false; // a newer build wrote the copy, and this one must not replace it
    int failedUploads = 0;
    float secondsSinceUpload = 0;
};
