/*
 * Runs the game's managers without a window, for as long as a HeadlessGame lives. The constructor
 * sets up what the whole program shares, such as clock, folders, preferences, flags and bundles,
 * and Start then loads the player and makes the managers. Wait moves the virtual clock and lets
 * them catch up; SaveAndRestart throws them away and calls Start again on the same folder. Since
 * the shared state is global, two such games must not live at the same time.
 */
#include "soak/HeadlessGame.h"

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "economy/ChainManager.h"
#include "economy/ContainerStoreManager.h"
#include "economy/GameRewardManager.h"
#include "economy/HeartManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/ItemValueManager.h"
#include "economy/NewChainManager.h"
#include "economy/SubTaskManager.h"
#include "engine/Engine.h"
#include "engine/core/BackgroundWork.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "framework/Resources.h"
#include "framework/bundles/BundleStructure.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "merging/MergeDataManager.h"
#include "sdk/FireBaseFlag.h"
#include "sdk/outside/local/ServerSettings.h"
#include "shell/GameSettingLoader.h"
#include "shell/LocalUser.h"

#include <algorithm>

namespace {
constexpr Ticks FirstMorning = 638'000'000'000'000'000;
constexpr double LongestFrame = 3600;

// What is dropped beside the board is meant for the bag button.
class ViewWithBag : public MainBoardView {
    bool IsInBagBtnArea(Vec3) override { return true; }
};

// A file without settings ends the start with an exception, so a run cannot go on unnoticed with
// those of earlier ones.
void FetchSettings(const std::string& file)
{
    ServerSettings settings;
    if (!settings.Read(Files::Read(file).value_or("")))
        throw std::runtime_error(file + " has no remote settings");
    FireBaseFlag::KeepValues(settings);
}
}

// In the order in which they are made.
struct HeadlessGame::Managers {
    struct CountDowns : CountDownManager {
        CountDowns() { Load(); } // what comes later asks them
    } countDowns;
    // Members are made from top to bottom and destroyed from bottom to top, so a manager that asks
    // another while it is made must stand below it.
    MergeDataManager items;
    MergeLevelManager levels;
    ItemValueManager values;
    ContainerStoreManager store;
    GameRewardManager rewards;
    ChainManager oldChains;
    NewChainManager chains;
    MergeLogic board { std::make_unique<ViewWithBag>(), std::make_unique<MainBoardScreen>() };
    MergeTaskManager orders;
    UserRoomManager rooms;
    BattlePassManager battlePass; // one season, without a calendar
    WeekChallengeManager week;
    InfiniteRewardManager ladder;
};

HeadlessGame::HeadlessGame(const std::string& content, std::string saveFolder, const std::string& settings)
    : folder(std::move(saveFolder))
{
    // A clock that is virtual already keeps its time, so a caller can choose the start.
    if (!Clock::IsVirtual())
        Clock::UseVirtualTime(FirstMorning);
    Clock::BeginFrame(1);
    GameDebug::CloseLog(true);
    Application::SetFolders(folder, content);
    Preferences::Open(folder + "/preferences.json");
    CloudFlag::Load<FireBaseFlag>();
    if (!settings.empty())
        FetchSettings(settings);
    Resources::Clear(); // what ran before may have had other content
    // Words and tables are loaded once the bundles are open, and before Start makes the managers.
    BundleStructure::Reload();
    GameBundleManager::OpenPackedBundles();
    LocalizationManager::Load();
    GameSettingLoader::LoadSettingData();
    RoomManager::LoadRoomSettingData();
    GameRewardManager::OnShow = nullptr; // a game that ran before had windows
    Start();
}

HeadlessGame::~HeadlessGame()
{
    // The managers go while flags and bundles are still loaded.
    managers = nullptr;
    HeartManager::LoadedHeart = false;
    CloudFlag::Unload();
    GameBundleManager::Shutdown();
    LocalizationManager::Load(); // it has no words any more
    BackgroundWork::WaitForAll();
}

void HeadlessGame::Start()
{
    DB::Open(folder + "/save.json");
    RoomOrderManager::LoadData();
    // Clears what an earlier game left in the shared player before the save is read into it.
    LocalUser::Current() = {};
    LocalUser::Current().LoadUserDatas();
    // What the managers need of each other, they find while they are made.
    managers = std::make_unique<Managers>();
    managers->rooms.LoadUserRoomData();
    HeartManager::LoadHeart();
    managers->board.ShowMergeArea();
    managers->oldChains.CheckDisuse(false);
    if (auto* sideOrders = SubTaskManager::Instance())
        sideOrders->InitRunningData(false);
}

void HeadlessGame::Wait(double seconds)
{
    // 9000 seconds become frames of 3600, 3600 and 1800. The clock moves first, so that the
    // managers see the new time; zero or less does nothing.
    while (seconds > 0) {
        const double frame = std::min(seconds, LongestFrame);
        seconds -= frame;
        Clock::BeginFrame(frame);
        managers->countDowns.Update();
        HeartManager::Update();
        managers->oldChains.OnUpdate();
        managers->chains.OnUpdate();
        managers->board.Update();
        managers->battlePass.OnUpdate();
        managers->week.CheckEnd();
        InfiniteRewardManager::PerDayLogic(); // once a day is enough
    }
}

void HeadlessGame::SaveAndRestart()
{
    LocalUser::Current().SaveUserData();
    managers->countDowns.Save();
    Preferences::Save();
    // Writing must be finished before Start opens the save again, or it could read an old or
    // half-written one.
    BackgroundWork::WaitForAll();
    managers = nullptr;
    Start();
}
