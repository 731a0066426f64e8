// Which content the home needs, and how it is loaded.

#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "cloud/CloudLoginManager.h"
#include "economy/MergeBaseSettingData.h"
#include "events/EventList.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/RoomProjectSettingData.h"
#include "home/UserRoomManager.h"
#include "shell/DialogManager.h"
#include "shell/Edition.h"
#include "shell/GameManagers.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/ModuleSwitch.h"
#include "shell/StartState.h"
#include "shell/UILoading.h"
#include "tutorial/FtueManager.h"
#include "ui/UIWindowManager.h"

namespace {
constexpr int LevelsAhead = 2; // a feature's content is there before the feature opens

// Wanted from the start; the second ones bring their pictures later.
constexpr std::string_view UsualBundles[] { "ui/ui_ftue", "ui/ui_tutorial", "ui/ui_hud", "ui/ui_gameelement",
    "ui/ui_game", "ui/ui_npc", "ui/ui_containerstore", "ui/ui_energygift", "ui/ui_shop" };
constexpr std::string_view BundlesWithoutPictures[] { "ui/ui_giftboxes", "ui/ui_rateus" };

std::pair<bool, std::vector<std::string>> ExtraBundles()
{
    const std::vector<std::string>& bundles = MergeBaseSettingData::Instance->remoteBundle;
    return { !bundles.empty(), bundles };
}

// The next room is there before the player needs it.
std::pair<bool, std::vector<std::string>> NextRoomBundles()
{
    const int next = LocalUser::Current().availableRoomIndex + 1;
    if (next >= MergeBaseSettingData::Instance->maxRoomCount)
        return { false, {} };
    const int roomId = RoomOrderManager::GetRoomId(next);
    if (RoomProjectSettingData::Instance->IsInPackageRoom(roomId))
        return { false, {} };
    GameDebug::Log("PreloadBundle", "Add Preload Next Room Bundle: room{}", roomId);
    return { true, RoomManager::BundlesOf(roomId) };
}
}

void MapState::SubscribeBundles()
{
    for (const std::string_view bundle : UsualBundles)
        SubscribeBundle(bundle, true);
    for (const std::string_view bundle : BundlesWithoutPictures)
        SubscribeBundle(bundle, false);
    for (const EventEntry& event : AllEvents())
        if (event.isNeeded)
            SubscribeBundleWitchCondition(event.bundle, event.isNeeded, true);
    SubscribeBundleWitchCondition(
        "ui/ui_discount", [] { return GlobalVars::isDiscountUser; }, true);
    SubscribeBundleWitchCondition("ui/ui_linechangenotice", GlobalVars::WaittingLineChangeNotice, true);
    if (ModuleSwitch::Instance->Dialog.IsActive())
        SubscribeBundle("ui/ui_dialog", true);
    if (!Edition::HasOneLanguage())
        SubscribeBundle("ui/ui_hudlanguages", false);
    if (Edition::HasUpgradeGift())
        SubscribeBundleWitchCondition("ui/ui_upgradegift", GlobalVars::CanGetUpgrade30200Reward, true);
    GameBundleManager::RegisterPreDownloadRule(ExtraBundles);
    GameBundleManager::RegisterPreDownloadRule(NextRoomBundles);
}

void MapState::TryLoadBundle()
{
    for (const EventEntry& event : AllEvents())
        if (event.openLevel && LocalUser::Current().mergeLevel >= event.openLevel() - LevelsAhead)
            GameBundleManager::BringBundle(std::string(event.bundle));
}

// --- Loading ---

void MapState::OnLoadStateParameters(State& newState)
{
    oldRoomIndex = roomIndex;
    roomIndex = dynamic_cast<MapState&>(newState).roomIndex;
}

void MapState::OnFirstLoadStart()
{
    const auto save = [] { LocalUser::Current().SaveUserData(); };
    FtueManager::Instance()->OnFtueStart.Add(save);
    FtueManager::Instance()->OnFtueComplete.Add(save);
    SubscribeBundles();
    MergeTaskManager::ReadAhead();
    UserMergeData::ReadAhead();
    ShowLoading(true);
}

void MapState::OnSecondLoadStart()
{
    ShowLoading(false);
}

void MapState::ShowLoading(bool isFirst)
{
    UILoading& loading = UIWindowManager::Instance()->Get<UILoading>();
    loading.OnLoadingShown([this, isFirst] { StartLoading(isFirst); })
        .SetDuration(0)
        .AutoHideCondition([this] { return IsComplete(); })
        .ShowLoading();
    SetLoadingFinishedCondition([&loading] { return loading.State() == UIWindowState::Show; });
}

// Nobody sees the rooms now.
void MapState::StartLoading(bool isFirst)
{
    if (!isFirst) {
        LeaveOldRoom();
        HudManager::PageTo(HudManager::MainPage);
    }
    App::Instance()->UnLoad<StartState>();
    if (CloudLoginManager::Instance()->SyncDataToClient())
        roomIndex = LocalUser::Current().availableRoomIndex;
    RoomManager::PrepareLoadRoom(roomIndex);
    DialogManager::PrepareLoadRoom(roomIndex);
    LoadSubscribeBundles();
}

void MapState::LeaveOldRoom() const
{
    if (roomIndex == oldRoomIndex)
        return;
    RoomManager::PrepareUnLoadRoom(oldRoomIndex);
    DialogManager::PrepareUnLoadRoom(oldRoomIndex);
}

void MapState::OnUnLoad()
{
    GameManagers::Instance()->CloseEventBoard();
    MergeLogic::Instance()->UnloadGame();
    UserRoomManager::Instance()->ClearFurnitures();
    RoomManager::PrepareUnLoadRoom(roomIndex);
    DialogManager::PrepareUnLoadRoom(roomIndex);
    Pool().Dispose();
}
