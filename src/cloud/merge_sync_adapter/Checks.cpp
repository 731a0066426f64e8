// Before anything is sent, the cloud's copy is looked at. One that is further on waits for the player.

#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/sync/ReplacedSaves.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/UIMessageBox.h"
#include "economy/GameRewardManager.h"
#include "engine/core/BackgroundWork.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "shell/LocalUser.h"
#include "shell/Timer.h"
#include "ui/UIWindow.h"

void MergeSyncAdapter::CheckSyncToClient()
{
    if (!needCheck || isDownloading || copy || !pause.IsOver() || !CanSync())
        return;
    isChecked = needCheck = false;
    isDownloading = true;
    transport->LogEvent("SyncToClient:StartCheck");
    const std::string account = CloudLoginManager::Instance()->Account();
    const Callback<bool> onEnd = [this, tell = std::exchange(onCheckFinish, {})](bool isOffered) {
        isDownloading = false;
        tell(isOffered);
    };
    transport->SyncDataToClient(
        account,
        [=, this](const std::string& save) {
            comparison = Compare({ account, save, {} }, onEnd);
        },
        [=, this](FailedResult why) {
            if (account == CloudLoginManager::Instance()->Account())
                OnNoCopy(why);
            onEnd(false);
        });
}

// Reading a large save takes longer than a frame has.
Routine MergeSyncAdapter::Compare(Copy found, Callback<bool> onEnd)
{
    bool canRead = false;
    {
        const BackgroundWork reading([&] {
            canRead = DB::CanRead(found.save);
            found.progress = SaveProgress::Of(found.save);
        });
        co_await WaitUntil { [&reading] { return reading.IsDone(); } };
    }
    if (found.account != CloudLoginManager::Instance()->Account())
        co_return onEnd(false); // the next login looks again
    isUnreadable = !canRead;
    if (isUnreadable) {
        OnUnreadable();
        co_return onEnd(false);
    }
    const SaveProgress device = SaveProgress::OfDevice();
    needUpdateApp |= found.progress.build > device.build;
    if (found.progress.IsFurtherThan(device))
        copy = std::move(found);
    else {
        isChecked = true;
        if (found.progress.uploadTime != device.uploadTime) // another device has played, too
            ReplacedSaves::Keep(found.save, found.progress.uploadTime);
    }
    transport->LogEvent(copy ? "SyncToClient:WaitChose" : "SyncToClient:DontNeed");
    onEnd(copy.has_value());
}

void MergeSyncAdapter::OnNoCopy(FailedResult why)
{
    constexpr float SecondsUntilRetry = 60;
    transport->LogEvent(
        why == FailedResult::EmptyData ? "SyncToClient:NotFound" : "SyncToClient:CheckFailed");
    if (why == FailedResult::EmptyData) {
        CheckSendLoginReward();
        forceUpload = isChecked = true;
    } else if (++failedChecks == 1)
        Timer::AddDelayFunc(SecondsUntilRetry, [] {
            if (auto* copies = Instance())
                copies->needCheck = true;
        });
}

// It was damaged on its way, or a newer game has written it: nothing may replace it.
void MergeSyncAdapter::OnUnreadable()
{
    GameDebug::LogError(
        "MergeSyncAdapter", "The cloud's copy cannot be read. It stays, and is asked for again");
    OnNoCopy(FailedResult::Failed);
    MapPopManager::Add("UnreadableCopy")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetCondition([this] { return isUnreadable; })
        .SetPop([] { UIMessageBox::Tell("UIMessageBox_UnreadableTitle", "UIMessageBox_UnreadableTip"); });
    MapPopManager::CheckPopWindow();
}

// For the first sign-in of a save, once.
void MergeSyncAdapter::CheckSendLoginReward()
{
    constexpr int Energy = 100;
    if (LocalUser::Current().loginReward != 0)
        return;
    LocalUser::Current().SetLoginReward(1);
    GameRewardManager::Instance()->AppendHeart(Energy, "LoginReward");
    MapPopManager::Add("SendLoginReward")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(1000)
        .SetCondition([] { return true; })
        .SetPop([] { GameRewardManager::Instance()->Show(WindowMode::Pop); });
    MapPopManager::CheckPopWindow();
}
