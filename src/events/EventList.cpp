/*
 * Gathers the events of the game in one table, so that their common handling needs no code for
 * each of them. An entry names its bundle and gives callbacks for its opening level, for whether
 * it is needed, and for a new day, a frame, a second, another save or news. AllEvents hands the
 * table out, and PopDueEventWindow walks it to open at most one window.
 */
#include "events/EventList.h"

#include "cloud/MailManager.h"
#include "common_ui/consent/UIRateUs.h"
#include "economy/DailyRewardManager.h"
#include "economy/InfiniteRewardManager.h"
#include "economy/InfiniteRewardSettingData.h"
#include "economy/SpContainerTaskManager.h"
#include "event_boards/TimeMergeSettingData.h"
#include "event_boards/sub_game_windows/UISubGameGuide.h"
#include "event_boards/time_merge_windows/UITimeMergeGuide.h"
#include "events/SubGameManager.h"
#include "events/SubGameSettingData.h"
#include "events/TimeMergeManager.h"
#include "events/UIInfiniteReward.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "events/balloon/HotAirBloonSettingData.h"
#include "events/battle_pass/BattlePassManager.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/battle_pass/UIBattlePass.h"
#include "events/hat_lottery/HatLotteryManager.h"
#include "events/hat_lottery/HatLotterySettingData.h"
#include "events/hat_lottery/UIHatLotteryEntry.h"
#include "events/merge_race/MergeRaceManager.h"
#include "events/merge_race/MergeRaceSettingData.h"
#include "events/star_exchange/StarExchangeManager.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "events/week_challenge/WeekChallengeSettingData.h"
#include "framework/GameBundleManager.h"
#include "shell/GameManagers.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shop/gifts/EnergyGiftManager.h"
#include "shop/gifts/StartGiftManager.h"
#include "shop/gifts/WeeklyGiftManager.h"
#include "shop/piggy_bank/PiggyBankManager.h"
#include "shop/piggy_bank/PiggyBankSettingData.h"
#include "shop/piggy_bank/UIPiggyBank.h"
#include "ui/StateUI.h"

namespace {
using SubGame = SubGameManager::SubGame;
using TimeGame = TimeMergeManager::GameType;

// Turns a manager's OnUpdate into a plain function that fits the table. It does nothing while the
// manager has no instance, so it may be called before one exists.
template <class Manager> void Update()
{
    if (Manager* manager = Manager::Instance())
        manager->OnUpdate();
}

// The order matters: PopDueEventWindow asks from top to bottom, so an earlier entry's news goes
// first. Fields left out keep their defaults, and the others must be named in the order of their
// declaration. The settings are read inside lambdas, when they are called and not when the table
// is built, so they must be loaded by then. Several onOtherSave callbacks use Instance() directly
// and need their manager to exist. SubGameManager's new day is in the first of its two entries
// alone, or it would run twice.
constexpr EventEntry Events[] {
    { .onNewDay = DailyRewardManager::PreDayLogic },
    {
        .bundle = InfiniteRewardManager::Bundle,
        .openLevel = [] { return InfiniteRewardSettingData::Instance->openLevel; },
        .isNeeded = InfiniteRewardManager::IsOpenAble,
        .onNewDay = InfiniteRewardManager::PerDayLogic,
        .onSecond = Update<InfiniteRewardManager>,
        .onOtherSave = [] { InfiniteRewardManager::Instance()->OnInit(); },
        .popNews =
            [] {
                // Worked out before the window opens and returned afterwards, since showing it may
                // change what PopedToday says. The result tells the caller whether a window was
                // opened.
                const bool isDue = InfiniteRewardManager::IsShown() && !InfiniteRewardManager::PopedToday();
                if (isDue)
                    CurrentUI().Pop<UIInfiniteReward>();
                return isDue;
            },
    },
    {
        .bundle = HatLotteryManager::Bundle,
        .openLevel = [] { return HatLotterySettingData::Instance->OpenHatLotteryLevel; },
        .isNeeded = HatLotteryManager::IsOpenAble,
        .popNews =
            [] {
                // Again kept in a variable, so the answer is that from before the window opened.
                const bool isDue = HatLotteryManager::IsActive() && !HatLotteryManager::PopedToday();
                if (isDue)
                    CurrentUI().Pop<UIHatLotteryEntry>();
                return isDue;
            },
    },
    {
        .bundle = HotAirBalloonManager::Bundle,
        .openLevel = [] { return HotAirBloonSettingData::Instance->openLevel; },
        .isNeeded = HotAirBalloonManager::IsOpenAble,
        .onNewDay = HotAirBalloonManager::PerDayLogic,
        .onUpdate = Update<HotAirBalloonManager>,
    },
    {
        .bundle = SubGameManager::JewelMinerBundle,
        .openLevel = [] { return SubGameSettingData::Instance->JewelMinerOpenLevel; },
        .isNeeded = [] { return SubGameManager::IsLevelEnough(SubGame::JewelMiner); },
        .onNewDay = SubGameManager::PreDayLogic, // of both games
        .onOtherSave = [] { GameManagers::Instance()->CloseEventBoard(); }, // it is of the old one
        .popNews = [] { return UISubGameGuide::PopIfDue(SubGame::JewelMiner); },
    },
    {
        .bundle = SubGameManager::MasterBuilderBundle,
        .openLevel = [] { return SubGameSettingData::Instance->MasterBuilderOpenLevel; },
        .isNeeded = [] { return SubGameManager::IsLevelEnough(SubGame::MasterBuilder); },
        .popNews = [] { return UISubGameGuide::PopIfDue(SubGame::MasterBuilder); },
    },
    {
        .bundle = "ui/ui_timemerge",
        .openLevel = [] { return TimeMergeSettingData::Instance->openLevel; },
        .isNeeded = [] { return TimeMergeManager::IsActive(TimeGame::TimeMerge); },
        .onNewDay = TimeMergeManager::PreDayLogic,
        .popNews = UITimeMergeGuide::PopIfDue,
    },
    {
        .bundle = "ui/ui_startergift",
        .isNeeded = [] { return !StartGiftManager::Closed(); },
        .onNewDay = StartGiftManager::PredayLogic,
    },
    {
        .bundle = BattlePassManager::Bundle,
        .openLevel = [] { return BattlePassSettingData::Instance->OpenLevel; },
        .isNeeded = [] { return true; },
        .onNewDay = BattlePassManager::PerDayLogic,
        .onSecond = Update<BattlePassManager>,
        .onOtherSave = [] { BattlePassManager::Instance()->ReloadOnSyncToClient(); },
        .popNews =
            [] {
                // The manager may not exist yet; the && then stops before it is used, and the
                // event counts as having no news.
                const bool isDue
                    = BattlePassManager::Instance() && BattlePassManager::Instance()->NeedPopTipWindow();
                if (isDue)
                    CurrentUI().Pop<UIBattlePass>();
                return isDue;
            },
    },
    {
        .bundle = PiggyBankManager::Bundle,
        .openLevel = [] { return PiggyBankSettingData::Instance->OpenLevel; },
        .isNeeded = PiggyBankManager::IsOpenAble,
        .onNewDay = PiggyBankManager::PerDayLogic,
        .onSecond =
            [] {
                // Asked anew each second, as the manager can appear, or the event become
                // available, while the game runs.
                if (PiggyBankManager::Instance() && PiggyBankManager::IsOpenAble())
                    PiggyBankManager::Instance()->CheckData();
            },
        .onOtherSave = [] { PiggyBankManager::Instance()->ReloadOnSyncToClient(); },
        .popNews =
            [] {
                // Same rule as for the battle pass: no manager, no news.
                const bool isDue
                    = PiggyBankManager::Instance() && PiggyBankManager::Instance()->NeedPopTipWindow();
                if (isDue)
                    CurrentUI().Pop<UIPiggyBank>();
                return isDue;
            },
    },
    {
        .bundle = WeeklyGiftManager::Bundle,
        .openLevel = [] { return 4; }, // the earliest that it can follow the starter gift
        .isNeeded = WeeklyGiftManager::IsOpenAble,
        .onNewDay = WeeklyGiftManager::PerDayLogic,
        .onUpdate = Update<WeeklyGiftManager>,
    },
    { .onNewDay = EnergyGiftManager::PredayLogic, .onUpdate = EnergyGiftManager::OnUpdate },
    {
        .bundle = "ui/ui_weekchallenge",
        .openLevel = [] { return WeekChallengeSettingData::Instance->OpenLevel; },
        .isNeeded = [] { return true; },
        .onSecond =
            [] {
                auto* challenge = WeekChallengeManager::Instance();
                // Both calls below need an existing manager and an event that can be open, so
                // either one missing ends this second's work.
                if (!challenge || !WeekChallengeManager::IsOpenAble())
                    return;
                // The end comes first, so that the start is judged on the state that CheckEnd
                // leaves.
                challenge->CheckEnd();
                challenge->TryAnalyticsStart();
            },
        .onOtherSave = [] { WeekChallengeManager::Instance()->Init(); },
    },
    {
        .bundle = "ui/ui_mergerace",
        .openLevel = [] { return MergeRaceSettingData::Instance->openLevel; },
        .isNeeded = [] { return true; },
        .onSecond = [] { MergeRaceManager::Instance()->TryOpen(); },
        .onOtherSave = [] { MergeRaceManager::Instance()->ReloadOnSyncToClient(); },
    },
    { .onNewDay = StarExchangeManager::PerDayLogic },
    { .bundle = SpContainerTaskManager::Bundle,
        .isNeeded = [] { return LocalUser::Current().FinishMainChapter(); } },
    {
        .bundle = "ui/ui_mail",
        .openLevel = [] { return MailManager::OpenLevel; },
        .isNeeded = MailManager::IsOpenAble,
    },
};
}

// The span points into the constant table, which lives as long as the program, so callers may keep
// it.
std::span<const EventEntry> AllEvents()
{
    return Events;
}

// Opens the first window that is due and returns true, or returns false when there is none. The
// others wait for a later call: with the infinite reward and the piggy bank both due, the first
// call opens the infinite reward alone.
bool PopDueEventWindow()
{
    // The rating request goes before all events and needs no bundle check here.
    if (GlobalVars::NeedPopRateUsFirst() || GlobalVars::NeedPopRateUsSecond()) {
        CurrentUI().Pop<UIRateUs>();
        return true;
    }
    // The three tests must stay in this order. Entries without popNews drop out first, among them
    // those that have no bundle to ask about. The bundle must be loaded before popNews runs,
    // because popNews opens the window itself. An entry with nothing to show returns false and the
    // search goes on.
    for (const EventEntry& event : AllEvents())
        if (event.popNews && GameBundleManager::HasLoaded(event.bundle) && event.popNews())
            return true;
    return false;
}
