// A copy that is further on is offered in a quiet moment. When the player agrees, it takes the place of the
// device's save, and everything that was read from that one is read anew.

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/sync/ReplacedSaves.h"
#include "common_ui/MapPopManager.h"
#include "common_ui/UIMessageBox.h"
#include "economy/ContainerStoreManager.h"
#include "economy/HeartManager.h"
#include "economy/ItemChains.h"
#include "engine/Engine.h"
#include "events/EventList.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "shell/DialogManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/Timer.h"
#include "tutorial/FtueManager.h"
#include "ui/StateUI.h"

namespace {
constexpr std::string_view Tag = "MergeSyncAdapter";

bool IsQuiet()
{
    const State* state = App::Instance()->CurentState();
    return dynamic_cast<const MapState*>(state) && state->IsLoadingComplete() && MapPopManager::IsQuiet();
}
}

void MergeSyncAdapter::CheckPopSyncWindow()
{
    if (!copy || isAsking)
        return;
    if (copy->account != CloudLoginManager::Instance()->Account()) {
        copy.reset(); // the next login looks again
    } else if (!copy->progress.IsFurtherThan(SaveProgress::OfDevice())) { // he has played on meanwhile
        copy.reset();
        needCheck = true;
    } else if (IsQuiet()) {
        isAsking = true;
        MergeLogic* board = MergeLogic::Instance();
        if (board && board->IsPlaying())
            board->HideMergeArea(true, [this] { isAsking = false; }); // and look again
        else
            PopTipSyncWindow();
    }
}

void MergeSyncAdapter::PopTipSyncWindow()
{
    const auto text = LocalizationManager::GetLocalizationStr;
    UIWindowManager::SetLockAllEvent(false);
    UIMessageBox::Get()
        .SetTitle(text("UIMessageBox_SyncTitle"))
        .SetTips(text("UIMessageBox_SyncTip"))
        .SetCenterButton([this] { SyncDataToClient(); }, text("UI_Btn_Reload"))
        .ShowMessage();
}

void MergeSyncAdapter::SyncDataToClient()
{
    isAsking = false;
    const std::optional<Copy> accepted = std::exchange(copy, std::nullopt);
    if (!accepted || !TakeIn(accepted->save))
        return; // the device's game goes on; the cloud's copy stays until the next login looks again
    if (MergeLogic* board = MergeLogic::Instance(); board->IsPlaying()) // it was about to open
        board->HideMergeArea(true);
    StateUI& windows = CurrentUI();
    windows.ClearWindowStack();
    windows.ClosePop();
    windows.Dispose();
    ReloadRuntimeData();
    // It may have been saved on another day.
    Timer::AddDelayFunc([] { return !DB::IsWriteLocked(); }, [] { App::Instance()->RefreshAppLanuchInfo(); });
    UserRoomManager::Instance()->OnSyncRoomChange(LocalUser::Current().availableRoomIndex);
    isChecked = true;
}

// From here on nothing of the old game can get into the new save, until the home has loaded anew.
bool MergeSyncAdapter::TakeIn(const std::string& save)
{
    ReplacedSaves::Keep(DB::LoadRawBytes(), GlobalVars::TimeUtcNow());
    if (!DB::AppendRaw(save))
        return false;
    DB::LockWrite();
    return true;
}

void MergeSyncAdapter::ReloadRuntimeData()
{
    MapPopManager::ForgetSave();
    App::Instance()->ReadSave();
    RoomOrderManager::LoadData();
    LocalUser::Current().LoadUserDatas();
    FtueManager::Instance()->ReloadOnSyncToClient();
    UserRoomManager::Instance()->LoadUserRoomData();
    TellEvents(&EventEntry::onOtherSave);
    HeartManager::LoadHeart(); // the ticket of the battle pass gives it more room
    ContainerStoreManager::Instance()->ReloadOnSyncToClient();
    MergeLogic::Instance()->LoadUserData();
    MergeLogic::Instance()->RestartGame(false);
    ItemChains::InForce()->ReloadOnSyncToClient();
    MergeTaskManager::Instance()->Reload();
    DialogManager::Instance()->Init();
    MapPopManager::AddPopInMapState();
    MapPopManager::CheckPopWindow();
}

void MergeSyncAdapter::SyncDataToClient(const std::string& userId)
{
    constexpr float SecondsUntilQuit = 0.5f;
    const auto onSuccess = [](const std::string& save) {
        if (!TakeIn(save))
            return;
        GameDebug::Log(Tag, "下载数据成功");
        Timer::AddDelayFunc(SecondsUntilQuit, Application::Quit);
    };
    transport->SyncDataToClient(userId, onSuccess,
        [](FailedResult why) { GameDebug::LogError(Tag, "The save can't be had: {}", EnumName(why)); });
}
