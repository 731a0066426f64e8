#include "events/SubGameManager.h"

#include "board/MergeRewards.h"
#include "common_ui/MapPopManager.h"
#include "event_boards/SubGameData.h"
#include "event_boards/SubGameLogic.h"
#include "event_boards/sub_game_windows/UISubGameEventEnd.h"
#include "events/SubGameSettingData.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/MessageCenter.h"
#include "framework/tools/EnumName.h"
#include "sdk/TAAnalytics.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/PaidTime.h"
#include "shell/StringHelper.h"

#include <algorithm>

namespace {
using SubGame = SubGameManager::SubGame;

constexpr std::array Games { SubGame::JewelMiner, SubGame::MasterBuilder };
constexpr std::array CountDowns { "EndCountDownJewelMiner", "EndCountDownMasterBuilder" };
constexpr auto LocalClock = CountDownManager::CountDownType::Local;

constexpr std::string_view AnalyticsOpenKey = "HasAnalyticsOpen_SubGame";
constexpr std::string_view AnalyticsStartKey = "StartTicks_SubGame";
constexpr std::string_view AnalyticsCostKey = "Cost_SubGame";

const char* CountDownOf(SubGame game)
{
    return CountDowns[static_cast<std::size_t>(game)];
}
bool HasCountDown(SubGame game)
{
    return CountDownManager::Instance()->HasCountDown(CountDownOf(game), LocalClock);
}
Ticks TimeLeft(SubGame game)
{
    return CountDownManager::Instance()->GetCountDownTimeSpan(CountDownOf(game), LocalClock);
}

// Its content may still be on its way.
bool HasWindows(SubGame game)
{
    return GameBundleManager::HasLoaded(
        game == SubGame::JewelMiner ? SubGameManager::JewelMinerBundle : SubGameManager::MasterBuilderBundle);
}

std::string PopedKey(SubGame game)
{
    return EnumName(game) + "WindowPoped";
}
std::string FinishedKey(SubGame game)
{
    return EnumName(game) + "Finished";
}
std::string RewardsKey(SubGame game)
{
    return EnumName(game) + "Rewards";
}
}

// --- Whether it is open ---

int SubGameManager::OpenLevel(SubGame game)
{
    const auto& settings = *SubGameSettingData::Instance;
    return game == SubGame::JewelMiner ? settings.JewelMinerOpenLevel : settings.MasterBuilderOpenLevel;
}

bool SubGameManager::IsLevelEnough(SubGame game)
{
    return LocalUser::Current().mergeLevel >= OpenLevel(game);
}

bool SubGameManager::InDay(SubGame game)
{
    const std::string_view name
        = game == SubGame::JewelMiner ? ActivityIdentifier::JewelMiner : ActivityIdentifier::MasterBuilder;
    return ActivityManager::Instance()->IsActive(name);
}

// --- Today's game ---

void SubGameManager::InitCountDown()
{
    for (const SubGame game : Games)
        CheckDay(game);
}

// The save knows the day of its game, because it may come from another phone.
void SubGameManager::CheckDay(SubGame game)
{
    if (DB::IsWriteLocked()) // another save is on its way in: its rewards could not be kept
        return;
    if (PaidTime::BeginsDay(EnumName(game) + "Day", { FinishedKey(game) }))
        Settlement(game);
    if (IsActive(game))
        CountToMidnight(game);
}

void SubGameManager::CountToMidnight(SubGame game)
{
    CountDownManager& countDowns = *CountDownManager::Instance();
    const Ticks left = TicksPerDay - countDowns.TimeNow() % TicksPerDay;
    countDowns.StartCountDown(CountDownOf(game), static_cast<double>(left) / TicksPerSecond, LocalClock);
    countDowns.OnComplete(CountDownOf(game), LocalClock, [game] {
        CheckDay(game);
        MessageCenter::SendMessage(MessageName::ON_SUBGAMEBOARD_REFRESH);
    });
}

std::string SubGameManager::GetTimeStr(SubGame game)
{
    return HasCountDown(game) ? StringHelper::GetShortCountDownString(TimeLeft(game)) : "";
}

bool SubGameManager::JoinedGame(SubGame game)
{
    return SubGameData::HasUserData(game);
}

bool SubGameManager::IsFinished(SubGame game)
{
    return DB::GetInt(FinishedKey(game)) == 1;
}

void SubGameManager::SetFinished(SubGame game, bool isFinished)
{
    DB::SetInt(FinishedKey(game), isFinished);
    if (isFinished)
        AnalyticsFinish(true);
}

bool SubGameManager::NeedPopTips(SubGame game)
{
    if (!IsActive(game) || IsFinished(game))
        return false;
    if (!JoinedGame(game))
        return true;
    const auto data = SubGameData::Make(game);
    data->LoadUserData();
    return data->NeedPopTip();
}

// --- The end of the day ---

// A game killed before its rewards were taken shows them again.
void SubGameManager::OnEnterGame()
{
    for (const SubGame game : Games) {
        CheckDay(game);
        if (HasReward(game))
            AddMapPopEvent(game);
    }
}

void SubGameManager::Settlement(SubGame game)
{
    if (!JoinedGame(game))
        return;
    SubGameLogic* board = SubGameLogic::Instance();
    if (board && board->CurrentSubGame() == game && !board->IsLeaving())
        board->EndDay();
    else {
        const auto data = SubGameData::Make(game);
        data->LoadUserData();
        data->Settlement();
        AddMapPopEvent(game);
    }
    AnalyticsFinish(false);
}

void SubGameManager::AddMapPopEvent(SubGame game)
{
    MapPopManager::Add("PopSettlement" + EnumName(game))
        .SetPriority(MapPopManager::PopPriority::High)
        .SetCondition([game] { return HasReward(game) && HasWindows(game); })
        .SetPop([game] { CurrentUI().Pop(UISubGameEventEnd::Of(game)); });
    MapPopManager::CheckPopWindow();
}

// Equal kinds are added up.
void SubGameManager::AddReward(SubGame game, const MergeReward& reward)
{
    std::vector<MergeReward> waiting = GetRewards(game);
    const auto same
        = std::ranges::find_if(waiting, [&reward](const MergeReward& other) { return other.IsSame(reward); });
    if (same == waiting.end())
        waiting.push_back(reward);
    else
        same->count += reward.count;
    DB::SetList(RewardsKey(game), waiting);
}

std::vector<MergeReward> SubGameManager::GetRewards(SubGame game)
{
    return DB::GetList<MergeReward>(RewardsKey(game));
}

bool SubGameManager::HasReward(SubGame game)
{
    return DB::HasKey(RewardsKey(game));
}

void SubGameManager::AcceptReward(SubGame game)
{
    MergeRewards { .mergeRewards = GetRewards(game) }.Accept(EnumName(game));
    DB::DeleteKey(RewardsKey(game));
    LocalUser::Current().SaveUserData(); // that they came and that they wait no more, in one write
}

// --- Its invitation, once a day ---

bool SubGameManager::PopedToday(SubGame game)
{
    return DB::GetInt(PopedKey(game)) == 1;
}

void SubGameManager::SetPopedToday(SubGame game, bool isShown)
{
    DB::SetInt(PopedKey(game), isShown);
}

void SubGameManager::PreDayLogic()
{
    for (const SubGame game : Games)
        SetPopedToday(game, false);
}

// --- Analytics: both games are one activity ---

void SubGameManager::TryAnalyticsStart()
{
    if (DB::HasKey(AnalyticsOpenKey))
        return;
    DB::SetInt(AnalyticsOpenKey, 1);
    DB::SetLong(AnalyticsStartKey, GlobalVars::TimeNow());
    DB::DeleteKey(AnalyticsCostKey);
    TAAnalytics::TrackActicityStart({ .type = "SubGame" });
}

void SubGameManager::Analytics_Cost(int diamonds)
{
    DB::SetInt(AnalyticsCostKey, DB::GetInt(AnalyticsCostKey) + diamonds);
}

void SubGameManager::AnalyticsFinish(bool isWon)
{
    const Ticks start = DB::GetLong(AnalyticsStartKey);
    const int seconds = start == 0 ? 0 : TAAnalytics::GetAnalyticsTime(GlobalVars::TimeNow() - start);
    TAAnalytics::TrackActicityFinish(
        { .type = "SubGame", .cost = DB::GetInt(AnalyticsCostKey) }, isWon, seconds);
    DB::DeleteKey(AnalyticsOpenKey);
}
