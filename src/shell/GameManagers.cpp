#include "shell/GameManagers.h"

#include "board/MergeLevelManager.h"
#include "board/MergeLogic.h"
#include "board/MergeTaskManager.h"
#include "board_view/MergeScreenNormal.h"
#include "board_view/MergeViewNormal.h"
#include "cloud/CloudLoginManager.h"
#include "cloud/CloudStore.h"
#include "cloud/CloudSyncManager.h"
#include "cloud/MailManager.h"
#include "cloud/MergeSyncAdapter.h"
#include "cloud/SocialLoginManager.h"
#include "cloud/sync/AccountOrders.h"
#include "common_ui/RemindDotManager.h"
#include "economy/ChainManager.h"
#include "economy/ContainerStoreManager.h"
#include "economy/GameRewardManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/ItemManualManager.h"
#include "economy/ItemValueManager.h"
#include "economy/NewChainManager.h"
#include "economy/SubTaskManager.h"
#include "economy_windows/UINewItem.h"
#include "event_boards/EventBoard.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/EffectManager.h"
#include "home/UserRoomManager.h"
#include "merging/MergeDataManager.h"
#include "shell/ActivityManager.h"
#include "shell/DialogManager.h"
#include "shell/FingerManager.h"
#include "shell/LocalUser.h"
#include "shell/MergeProjectSetting.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/purchases/SubscribeManager.h"
#include "tutorial/FtueManager.h"
#include "ui/UIWindowManager.h"

#include <optional>

// In the order in which they are made.
struct GameManagers::All {
    std::optional<UIWindowManager> windows;
    std::optional<CloudStore> cloudStore;
    std::optional<CloudSyncManager> fieldSync;
    std::optional<CloudLoginManager> cloudLogin;
    std::optional<SocialLoginManager> socialLogin;

    std::optional<MergeSyncAdapter> saveSync;
    std::optional<AccountOrders> accountOrders;
    std::optional<UserRoomManager> rooms;
    std::optional<EffectManager> effects;
    std::optional<MergeDataManager> items;
    std::optional<MergeLevelManager> levels;
    std::optional<ItemValueManager> itemValues;

    std::optional<ActivityManager> calendar;
    std::optional<ItemManualManager> collectionBook;
    std::optional<ContainerStoreManager> producerStore;
    std::optional<DialogManager> story;
    std::optional<FtueManager> tutorial;
    std::optional<GameRewardManager> rewards;
    std::optional<RemindDotManager> dots;
    std::optional<FingerManager> fingers;
    std::optional<HotAirBalloonManager> balloon;
    std::optional<MergeRaceManager> race;
    std::optional<WeeklyGiftManager> weeklyGift;
    std::optional<PiggyBankManager> piggyBank;
    std::optional<MailManager> mail;

    std::optional<ChainManager> oldChains;
    std::optional<NewChainManager> chains;
    std::optional<MergeLogic> board;
    std::optional<MergeTaskManager> orders;

    std::optional<BattlePassManager> battlePass;
    std::optional<WeekChallengeManager> weekChallenge;
    std::optional<InfiniteRewardManager> infiniteReward;

    std::unique_ptr<EventBoard> eventBoard;
};

GameManagers::GameManagers()
    : SingleInstance(RefuseSecond { "The game's managers are made once" })
    , all(std::make_unique<All>())
{
}

GameManagers::~GameManagers() = default;

void GameManagers::MakeWindows()
{
    all->windows.emplace();
}

void GameManagers::MakeCloud()
{
    all->cloudStore.emplace();
    all->fieldSync.emplace();
    all->cloudLogin.emplace(CloudLoginManager::SyncMode::Never);
    all->socialLogin.emplace();
}

void GameManagers::MakePlayer()
{
    all->saveSync.emplace();
    all->accountOrders.emplace();
    all->rooms.emplace();
    all->effects.emplace();
    LocalUser::Current() = {};
    LocalUser::Current().LoadUserDatas();
    all->rooms->LoadUserRoomData();
    all->items.emplace();
    all->levels.emplace();
    all->itemValues.emplace();
}

void GameManagers::MakeFeatures()
{
    all->calendar.emplace(*MergeProjectSetting::GetCurrent(), [] {});
    all->collectionBook.emplace();
    all->producerStore.emplace();
    all->story.emplace();
    all->tutorial.emplace();
    all->tutorial->LoadData();
    all->rewards.emplace();
    UINewItem::ShowRewardsHere();
    all->dots.emplace();
    all->fingers.emplace();
    all->balloon.emplace();
    all->race.emplace();
    all->weeklyGift.emplace();
    all->piggyBank.emplace();
    all->mail.emplace();
    SubscribeManager::Init();
}

void GameManagers::MakeBoard()
{
    all->oldChains.emplace();
    all->chains.emplace();
    all->board.emplace(std::make_unique<MergeViewNormal>(), std::make_unique<MergeScreenNormal>());
    all->orders.emplace();
    all->board->InitGame();
    if (auto* sideOrders = SubTaskManager::Instance())
        sideOrders->InitRunningData(false);
}

void GameManagers::MakeEvents()
{
    all->battlePass.emplace();
    all->weekChallenge.emplace();
    all->infiniteReward.emplace();
}

void GameManagers::StartSideOrders()
{
    if (all->orders)
        all->orders->TryStartSubTasks();
}

bool GameManagers::OpenEventBoard(const std::function<std::unique_ptr<EventBoard>()>& make)
{
    if (all->eventBoard)
        return false;
    all->eventBoard = make();
    all->eventBoard->ShowMergeArea();
    return true;
}

// It ends inside its own work, so it is destroyed in the next frame.
void GameManagers::UpdateEventBoard()
{
    if (all->eventBoard && all->eventBoard->IsGone())
        all->eventBoard = nullptr;
    if (all->eventBoard)
        all->eventBoard->Update();
}

void GameManagers::CloseEventBoard()
{
    if (!all->eventBoard)
        return;
    all->eventBoard->Screen().HideWindows(true);
    all->eventBoard = nullptr;
}
