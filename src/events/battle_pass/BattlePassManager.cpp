#include "events/battle_pass/BattlePassManager.h"

#include "board/MergeLogic.h"
#include "common_ui/MapPopManager.h"
#include "economy/HeartManager.h"
#include "engine/core/JsonRecords.h"
#include "events/battle_pass/BattlePassSettingData.h"
#include "events/battle_pass/UIBattlePass.h"
#include "events/battle_pass/UIBattlePassEnd.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/MessageCenter.h"
#include "framework/tools/QVJson.h"
#include "merging/ItemGroups.h"
#include "merging/MergeDataManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/ModuleSwitch.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>
#include <limits>

namespace {
constexpr const char *SaveKey = "UserBattlePassData", *OtherSeasonsKey = "BattlePass_OtherSeasons",
                     *SettlementKey = "BattlePass_Settlement", *VipSettlementKey = "BattlePass_SettlementVip",
                     *PopTipKey = "BattlePass_PopTip", *LastRewardKey = "DB_LastRewardTicks_BattlePass";
constexpr int RememberedWithoutTicket = 4;
constexpr Ticks Never = std::numeric_limits<Ticks>::max();

TAAnalytics::Activity ActivityOf(int lv, bool isPayer)
{
    const int levels = static_cast<int>(BattlePassSettingData::Instance->freeRewards.size());
    return { .type = "BattlePass", .stage = levels, .process = lv, .isPayer = isPayer };
}
}

BattlePassManager::BattlePassManager()
    : SingleInstance(KeepFirst {})
{
    LoadUserData();
}

bool BattlePassManager::IsOpenAble()
{
    const auto* calendar = ActivityManager::Instance();
    return LocalUser::Current().mergeLevel >= BattlePassSettingData::Instance->OpenLevel
        && ModuleSwitch::Instance->BattlePass.IsActive()
        && (!calendar || calendar->IsActive(ActivityIdentifier::BattlePass));
}

bool BattlePassManager::HasWindows()
{
    return UIWindowManager::Instance() && GameBundleManager::HasLoaded(Bundle);
}

// --- The record ---

// What cannot be read is dropped, and a new season begins.
void BattlePassManager::LoadUserData()
{
    beforeLastPoints = {};
    climb.reset();
    season.reset();
    try {
        season = QVJson::FromEngineJson<BattlePassData>(DB::GetString(SaveKey));
    } catch (const std::exception& e) {
        GameDebug::LogError(SaveKey, "{}", e.what());
    }
    const bool hasNoEnd = season && (season->finishTicks == 0 || season->finishTicks == Never);
    if (season)
        season->Mend();
    otherSeasons = DB::GetList<BattlePassData>(OtherSeasonsKey);
    std::ranges::for_each(otherSeasons, &BattlePassData::Mend);
    settlementReward = DB::GetList<MergeReward>(SettlementKey);
    settlementVipReward = DB::GetList<MergeReward>(VipSettlementKey);
    if (hasNoEnd) { // the calendar may know it by now
        season->finishTicks = SeasonEnd();
        Save(); // otherwise each start would find another one
    }
}

void BattlePassManager::Save() const
{
    if (season)
        DB::SetString(SaveKey, QVJson::ToEngineJson(*season));
    DB::SetList(OtherSeasonsKey, otherSeasons);
    DB::SetList(SettlementKey, settlementReward);
    DB::SetList(VipSettlementKey, settlementVipReward);
}

// --- Seasons ---

void BattlePassManager::OnUpdate()
{
    if (IsOpenAble())
        SettlementOldUserData();
}

// Without an end in the calendar, the season goes on for ever.
Ticks BattlePassManager::SeasonEnd()
{
    const auto* calendar = ActivityManager::Instance();
    const Ticks end = calendar ? calendar->GetEndTicks(ActivityIdentifier::BattlePass) : 0;
    return end > GlobalVars::TimeNow() ? end : Never;
}

bool BattlePassManager::IsSeasonOver() const
{
    if (!season || season->finishTicks <= GlobalVars::TimeNow())
        return true;
    // The clock was set back, to a season that was there already.
    const Ticks end = SeasonEnd();
    return end < season->finishTicks && std::ranges::count(otherSeasons, end, &BattlePassData::finishTicks);
}

void BattlePassManager::SettlementOldUserData()
{
    if (IsSeasonOver()) {
        const bool hadSeason = season.has_value();
        if (hadSeason)
            EndSeason();
        BeginSeason();
        Save();
        HeartManager::CalcMaxHeart();
        if (hadSeason)
            MessageCenter::SendMessage(MessageName::ON_BATTLEPASS_TIMEUP);
    } else if (SettleEnded())
        Save();
    if (season->CanLevelUp()) // newer content asks for fewer points
        CountPoints(0);
    TryGetLosedReward();
}

void BattlePassManager::EndSeason()
{
    CountStampsOnBoard();
    ClearStamps();
    LogWithLevel("BattlePassEnd", season->level);
    if (DB::GetInt(PopTipKey) == 1)
        DB::SetInt(PopTipKey, 0);
    otherSeasons.push_back(*std::exchange(season, std::nullopt));
    climb.reset();
    SettleEnded();
}

// Whether there was something to pay. A level may have had no reward before, on a phone with older content.
bool BattlePassManager::SettleEnded()
{
    const auto waiting = [this] { return settlementReward.size() + settlementVipReward.size(); };
    const std::size_t before = waiting();
    for (BattlePassData& other : otherSeasons)
        if (other.finishTicks <= GlobalVars::TimeNow())
            Settle(other);
    return waiting() > before;
}

// The player has merged for them: they are worth as much as if he had collected them in time.
void BattlePassManager::CountStampsOnBoard()
{
    const MergeLogic* board = MergeLogic::Instance();
    if (!board || FinishPass())
        return;
    int points = 0;
    const auto add = [&points](int group, int level) {
        const auto* worth = MergeDataManager::Instance()->GetCollectConfig(group, level);
        if (group == ItemGroup::BattlePass && worth)
            points += worth->count;
    };
    for (const auto* grid : { &board->userMergeData->mergeItems, &board->userMergeData->bagItems })
        for (const auto& item : grid->Values())
            if (item)
                add(item->groupId, item->mergeLevel);
    for (const UserMergeData::RewardItem& reward : board->userMergeData->rewardItems)
        add(ItemGroup::Of(reward.mergeId), ItemGroup::LevelOf(reward.mergeId));
    AddExp(points);
}

void BattlePassManager::ClearStamps()
{
    if (MergeLogic* board = MergeLogic::Instance())
        board->ClearBattlePassItem();
}

// The one that belongs to these days: it may have been there before.
void BattlePassManager::BeginSeason()
{
    const Ticks end = SeasonEnd();
    const auto known = std::ranges::find(otherSeasons, end, &BattlePassData::finishTicks);
    if (known != otherSeasons.end()) {
        season = *known;
        otherSeasons.erase(known);
        return;
    }
    // One with a ticket stays: the account may tell of its purchase again.
    if (std::ranges::count(otherSeasons, false, &BattlePassData::paid) > RememberedWithoutTicket)
        otherSeasons.erase(std::ranges::min_element(otherSeasons, {},
            [](const BattlePassData& other) { return std::pair(other.paid, other.finishTicks); }));
    season.emplace().finishTicks = end;
    ZazazEderidezIduvarive::Track_bp_progress("Normal", 0);
    DB::DeleteKey(LastRewardKey);
    TAAnalytics::TrackActicityStart(ActivityOf(0, false));
    if (TakeTicketLeft())
        season->GetVip();
}

// Moves what is left of it to the rewards that wait.
void BattlePassManager::Settle(BattlePassData& ended)
{
    const auto move = [&ended](std::vector<MergeReward> rewards, std::vector<MergeReward>& to, bool isFree) {
        to.insert(to.end(), rewards.begin(), rewards.end());
        for (int lv = 0; lv < ended.level; ++lv)
            if (GetRewardByLv(lv, isFree) && ended.IsCanCollectReward(lv, isFree))
                ended.SetCollectData(lv, isFree);
    };
    move(ended.Settlement(), settlementReward, true);
    move(ended.SettlementVip(), settlementVipReward, false);
}

void BattlePassManager::TryGetLosedReward() const
{
    if (!HasSettlement() || !HasWindows())
        return;
    MapPopManager::Add("PopBattlePassEnd")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(300)
        .SetPlace(MapPopManager::PopPlace::AnyWhere)
        .SetCondition([] { return Instance()->HasSettlement(); })
        .SetPop([] { CurrentUI().Pop<UIBattlePassEnd>(); });
    MapPopManager::CheckPopWindow();
}

void BattlePassManager::AcceptSettlementRewards()
{
    const auto accept = [](std::vector<MergeReward>& rewards, const char* source) {
        for (const MergeReward& reward : std::exchange(rewards, {}))
            reward.Accept(source);
    };
    accept(settlementReward, "BattlePass");
    accept(settlementVipReward, "BattlePassVip");
    Save();
}

// --- Experience ---

float BattlePassManager::Progress::Share() const
{
    return level < 0 ? 0
                     : static_cast<float>(exp) / static_cast<float>(BattlePassData::GetNextLevelExp(level));
}

bool BattlePassManager::AddExp(int points)
{
    const int before = season->level;
    season->exp += std::max(points, 0);
    while (season->CanLevelUp())
        season->LevelUp();
    return season->level > before;
}

void BattlePassManager::OnGetExp(int points)
{
    if (!season)
        return;
    CountPoints(points);
    if (season->IsFinished() && HasWindows())
        CurrentUI().Pop<UIBattlePass>();
}

void BattlePassManager::CountPoints(int points)
{
    beforeLastPoints = { season->level, season->exp };
    if (AddExp(points) && !climb)
        climb = beforeLastPoints;
    Save();
    if (season->IsFinished())
        OnFinishPass();
}

void BattlePassManager::OnFinishPass() const
{
    const std::string loggedKey = fmt::format("LogBattlePassFinish{}", season->finishTicks);
    if (DB::GetInt(loggedKey) == 0) {
        DB::SetInt(loggedKey, 1);
        const int weekday = DateTime::FromTicks(GlobalVars::TimeNow()).dayOfWeek;
        QuillvanePlugin::GA.LogEvent(fmt::format("battlepass:FinishPassDay:{}", weekday));
        QuillvanePlugin::Firebase.LogEvent(fmt::format("battlepass_FinishPassDay{}", weekday));
        ZazazEderidezIduvarive::Track_bp_progress("End", season->level);
    }
    ClearStamps();
}

BattlePassManager::Progress BattlePassManager::ShownProgress() const
{
    if (climb)
        return *climb;
    return season ? Progress { season->level, season->exp } : Progress {};
}

float BattlePassManager::GetLevelProgress() const
{
    if (!season)
        return 0;
    return season->IsFinished() ? 1 : Progress { season->level, season->exp }.Share();
}

std::string BattlePassManager::GetDeltaTime(bool) const
{
    if (!season || season->finishTicks == Never)
        return {};
    return AppExtensions::GetCountdownStr(std::max<Ticks>(season->finishTicks - GlobalVars::TimeNow(), 0));
}

// --- Rewards ---

int BattlePassManager::WaittingCollectRewardCount() const
{
    return season ? season->WaittingCollectRewardCount() : 0;
}

const MergeRewards* BattlePassManager::GetRewardByLv(int lv, bool free)
{
    return BattlePassSettingData::Instance->InvokeReward(lv, free);
}

const MergeRewards* BattlePassManager::AcceptReward(int lv, bool free)
{
    const MergeRewards* box = GetRewardByLv(lv, free);
    if (!box || !season || !season->IsCanCollectReward(lv, free))
        return nullptr;
    season->SetCollectData(lv, free);
    Save();
    box->Accept(free ? "BattlePass" : "BattlePassVIP");
    AnalyticsGetReward(lv, free);
    return box;
}

void BattlePassManager::AnalyticsGetReward(int lv, bool free)
{
    const Ticks now = GlobalVars::TimeNow(), last = DB::GetLong(LastRewardKey);
    TAAnalytics::TrackActicityFinish(
        ActivityOf(lv, !free), true, last == 0 ? 0 : TAAnalytics::GetAnalyticsTime(now - last));
    DB::SetLong(LastRewardKey, now);
}

int BattlePassManager::GetLogIndex(int lv)
{
    constexpr int Step = 5, Highest = 3;
    return std::clamp(lv / Step, 0, Highest);
}

void BattlePassManager::LogWithLevel(std::string_view event, int level)
{
    QuillvanePlugin::GA.LogEvent(fmt::format("{}:{}", event, GetLogIndex(level)));
    QuillvanePlugin::Firebase.LogEvent(fmt::format("{}_{}", event, GetLogIndex(level)));
}

// --- Its window ---

bool BattlePassManager::NeedPopTipWindow() const
{
    return season && (climb || DB::GetInt(PopTipKey) != 1) && IsOpenAble() && HasWindows();
}

void BattlePassManager::OnPopTipWindow()
{
    DB::SetInt(PopTipKey, 1);
}

void BattlePassManager::PerDayLogic()
{
    DB::DeleteKey(PopTipKey);
}
