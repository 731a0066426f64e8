// Which content the home needs, and how it is loaded.

#include "board/MergeLogic.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/MailManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/InfiniteRewardSettingData.h"
#include "economy/MergeBaseSettingData.h"
#include "event_boards/TimeMergeSettingData.h"
#include "events/BattlePassSettingData.h"
#include "events/HatLotteryManager.h"
#include "events/HatLotterySettingData.h"
#include "events/HotAirBalloonManager.h"
#include "events/HotAirBloonSettingData.h"
#include "events/MergeRaceSettingData.h"
#include "events/SubGameManager.h"
#include "events/SubGameSettingData.h"
#include "events/TimeMergeManager.h"
#include "events/WeekChallengeSettingData.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "home/HudManager.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/RoomProjectSettingData.h"
#include "home/UserRoomManager.h"
#include "shell/DialogManager.h"
#include "shell/Edition.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "shell/ModuleSwitch.h"
#include "shell/StartState.h"
#include "shell/UILoading.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"
#include "tutorial/FtueManager.h"
#include "ui/UIWindowManager.h"

namespace {
constexpr float MinLoadTime = 1;
constexpr int LevelsAhead = 2; // a feature's content is there before the feature opens

// Wanted from the start; the second ones bring their pictures later.
constexpr std::string_view UsualBundles[] { "ui/ui_ftue", "ui/ui_tutorial", "ui/ui_hud", "ui/ui_gameelement",
    "ui/ui_game", "ui/ui_npc", "ui/ui_containerstore", "ui/ui_weekchallenge", "ui/ui_mergerace",
    "ui/ui_battlepass", "ui/ui_energygift", "ui/ui_shop" };
constexpr std::string_view BundlesWithoutPictures[] { "ui/ui_giftboxes", "ui/ui_rateus" };

struct OptionalBundle {
    std::string_view name;
    bool (*isNeeded)();
};
const OptionalBundle OptionalBundles[] {
    { "ui/ui_balloon", HotAirBalloonManager::IsOpenAble },
    { "ui/ui_hatlottery", HatLotteryManager::IsOpenAble },
    { "ui/ui_infinitereward", InfiniteRewardManager::IsOpenAble },
    { "ui/ui_jewelminer", [] { return SubGameManager::IsLevelEnough(SubGameManager::SubGame::JewelMiner); } },
    { "ui/ui_masterbuilder",
        [] { return SubGameManager::IsLevelEnough(SubGameManager::SubGame::MasterBuilder); } },
    { "ui/ui_timemerge", [] { return TimeMergeManager::IsActive(TimeMergeManager::GameType::TimeMerge); } },
    { "ui/ui_weeklygift", WeeklyGiftManager::IsOpenAble },
    { "ui/ui_spcontainer", [] { return LocalUser::Current().FinishMainChapter(); } },
    { "ui/ui_piggybank", PiggyBankManager::IsOpenAble },
    { "ui/ui_mail", MailManager::IsOpenAble },
    { "ui/ui_startergift", [] { return !StartGiftManager::Closed(); } },
    { "ui/ui_discount", [] { return GlobalVars::isDiscountUser; } },
    { "ui/ui_linechangenotice", GlobalVars::WaittingLineChangeNotice },
};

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

// Fetches the bundle if need be, and loads it unless it is there.
void BringBundle(const std::string& bundle)
{
    const auto load = [bundle](const BundleRequest&) { GameBundleManager::LoadBundle(bundle, true).Start(); };
    if (!GameBundleManager::ExistInLocal(bundle))
        GameBundleManager::DownloadBundle(bundle).OnComplete(load).Start();
    else if (!GameBundleManager::HasLoaded(bundle))
        GameBundleManager::LoadBundle(bundle, true).Start();
}
}

void MapState::SubscribeBundles()
{
    for (const std::string_view bundle : UsualBundles)
        SubscribeBundle(bundle, true);
    for (const std::string_view bundle : BundlesWithoutPictures)
        SubscribeBundle(bundle, false);
    for (const OptionalBundle& bundle : OptionalBundles)
        SubscribeBundleWitchCondition(bundle.name, bundle.isNeeded, true);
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
    const std::pair<const char*, int> features[] {
        { "ui/ui_balloon", HotAirBloonSettingData::Instance->openLevel },
        { "ui/ui_hatlottery", HatLotterySettingData::Instance->OpenHatLotteryLevel },
        { "ui/ui_infinitereward", InfiniteRewardSettingData::Instance->openLevel },
        { "ui/ui_battlepass", BattlePassSettingData::Instance->OpenLevel },
        { "ui/ui_jewelminer", SubGameSettingData::Instance->JewelMinerOpenLevel },
        { "ui/ui_masterbuilder", SubGameSettingData::Instance->MasterBuilderOpenLevel },
        { "ui/ui_timemerge", TimeMergeSettingData::Instance->openLevel },
        { "ui/ui_weekchallenge", WeekChallengeSettingData::Instance->OpenLevel },
        { "ui/ui_mergerace", MergeRaceSettingData::Instance->openLevel },
        { "ui/ui_weeklygift", 2 + LevelsAhead },
        { "ui/ui_piggybank", PiggyBankSettingData::Instance->OpenLevel },
        { "ui/ui_mail", MailManager::OpenLevel },
    };
    for (const auto& [bundle, openLevel] : features)
        if (LocalUser::Current().mergeLevel >= openLevel - LevelsAhead)
            BringBundle(bundle);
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
    ShowLoading(true);
}

void MapState::OnSecondLoadStart()
{
    ShowLoading(false);
}

void MapState::ShowLoading(bool isFirst)
{
    SetMinLoadTime(MinLoadTime);
    UILoading& loading = UIWindowManager::Instance()->Get<UILoading>();
    loading.OnLoadingShown([this, isFirst] { StartLoading(isFirst); })
        .SetDuration(0)
        .AutoHideCondition([this] { return IsComplete(); })
        .ShowLoading();
    SetLoadingFinishedCondition([&loading] { return loading.EndShow(); });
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
    MergeLogic::Instance()->UnloadGame();
    UserRoomManager::Instance()->ClearFurnitures();
    RoomManager::PrepareUnLoadRoom(roomIndex);
    DialogManager::PrepareUnLoadRoom(roomIndex);
    Pool().Dispose();
}
