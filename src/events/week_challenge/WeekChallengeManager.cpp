#include "events/week_challenge/WeekChallengeManager.h"

#include "board/MergeLogic.h"
#include "board_panels/UIMergeItemBar.h"
#include "economy/GameRewardManager.h"
#include "economy/ItemChains.h"
#include "economy_windows/UIResPanel.h"
#include "engine/core/CappedSum.h"
#include "engine/core/Contains.h"
#include "framework/SavedRecord.h"
#include "framework/tools/FilledText.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/PaidTime.h"
#include "shell/StringHelper.h"
#include "ui/UIWindowManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fmt/format.h>

using enum WeekChallengeSettingData::ChallengeType;

namespace {
constexpr const char *DayKey = "WeekChallengeDayData", *WeekKey = "WeekChallengeWeekData",
                     *OtherDaysKey = "WeekChallengeOtherDays", *OtherWeeksKey = "WeekChallengeOtherWeeks";

template <class Record> void Load(const char* key, Record& record)
{
    record = {};
    ReadSaved(key, record);
}

const std::vector<WeekChallengeSettingData::WeekItem>& WeekRewards()
{
    return WeekChallengeSettingData::Instance->weekConfig.weekRewards;
}

// The entries of a ladder that these numbers name.
template <class Item> std::vector<Item> Pick(const std::vector<Item>& ladder, const std::vector<int>& numbers)
{
    std::vector<Item> picked;
    for (const int number : numbers)
        if (number >= 0 && number < static_cast<int>(ladder.size()))
            picked.push_back(ladder[number]);
    return picked;
}

template <class Day> auto& CountOf(Day& day, WeekChallengeSettingData::ChallengeType type)
{
    switch (type) {
    case UseDiamond:
        return day.diamondCount;
    case GetStar:
        return day.starCount;
    case DoMerge:
        return day.mergeCount;
    case FinishTask:
        break;
    }
    return day.taskCount;
}

std::string TimeUntil(Ticks end)
{
    return StringHelper::GetTimeCountDownHideSescondString(std::max<Ticks>(end - GlobalVars::TimeNow(), 0));
}
}

WeekChallengeManager::WeekChallengeManager()
    : SingleInstance(TakeNewest {})
{
    Init();
}

bool WeekChallengeManager::IsOpenAble()
{
    const auto* calendar = ActivityManager::Instance();
    return (!calendar || calendar->IsActive(ActivityIdentifier::WeekChallenge))
        && ModuleSwitch::Instance->WeekChallenge.IsActive()
        && LocalUser::Current().mergeLevel >= WeekChallengeSettingData::Instance->OpenLevel;
}

// --- The records ---

void WeekChallengeManager::Init()
{
    waittingPlayWeekGiftEffect = false;
    LoadData();
    CheckEnd();
}

void WeekChallengeManager::LoadData()
{
    Load(WeekKey, weekData);
    Load(DayKey, dayData);
    Load(OtherWeeksKey, otherWeeks);
    Load(OtherDaysKey, otherDays);
    if (!(dayData.difficultyTime > 0))
        dayData.difficultyTime = 1;
    if (dayData.endTick != 0)
        ConvertStars();
    // Newer content may have fewer challenges, and he has done all that are left.
    if (dayData.isFirstLadder && !dayData.finishIndex.empty() && GetPlayingTask().empty())
        EndFirstLadder();
}

void WeekChallengeManager::SaveData() const
{
    DB::SetString(WeekKey, RecordText(weekData));
    DB::SetString(DayKey, RecordText(dayData));
}

// Once: older versions asked for stars where orders are asked for now.
void WeekChallengeManager::ConvertStars()
{
    constexpr const char* Done = "UpgradeNoStarTask";
    constexpr int StarsPerOrder = 5;
    if (DB::HasKey(Done))
        return;
    DB::SetInt(Done, 1);
    if (dayData.starCount <= 0)
        return;
    dayData.taskCount += (dayData.starCount + StarsPerOrder - 1) / StarsPerOrder;
    SaveData();
}

void WeekChallengeManager::ResetDayData()
{
    dayData = { .startTick = PaidTime::StartOfDay(), .endTick = PaidTime::StartOfDay() + TicksPerDay };
    if (const ItemChains* chains = ItemChains::InForce())
        dayData.difficultyTime = std::max(chains->GetAverangeDifficult(), 1e-3f);
}

void WeekChallengeManager::CheckEnd()
{
    if (DB::IsWriteLocked()) // another save is on its way in: what ended is looked at afterwards
        return;
    const auto dates = [this] {
        return std::array { dayData.startTick, otherDays.waitsSince, weekData.endTick,
            otherWeeks.waitsSince };
    };
    const auto before = dates();
    const bool isNewDay
        = PaidTime::TakeToday(dayData, otherDays, &DayData::startTick, PaidTime::StartOfDay());
    PaidTime::TakeToday(weekData, otherWeeks, &WeekData::endTick, PaidTime::EndOfWeek());
    if (dates() == before)
        return;
    KeepLateRewards();
    if (isNewDay) {
        ResetDayData();
        DB::DeleteKey(DB_HasAnalyticsOpen_DayChallenge);
        TryAnalyticsStart();
    }
    DB::SetString(OtherWeeksKey, RecordText(otherWeeks));
    DB::SetString(OtherDaysKey, RecordText(otherDays));
    SaveData();
}

void WeekChallengeManager::TryAnalyticsStart()
{
    if (DB::HasKey(DB_HasAnalyticsOpen_DayChallenge) || !IsOpenAble())
        return;
    DB::SetInt(DB_HasAnalyticsOpen_DayChallenge, 1);
    TAAnalytics::TrackActicityStart(
        { .type = "DayChallenge", .stage = static_cast<int>(GetTodayConfig().ladder1.size()) });
}

// --- What the player does ---

void WeekChallengeManager::Count(ChallengeType type, int count)
{
    if (!IsOpenAble())
        return;
    CheckEnd(); // midnight may have been a moment ago
    CountOf(dayData, type) = CappedSum(CountOf(dayData, type), count);
    CheckTask(type);
    SaveData();
}

void WeekChallengeManager::OnUseDiamond(int count)
{
    Count(UseDiamond, count);
}
void WeekChallengeManager::OnGetStar(int count)
{
    Count(GetStar, count);
}
void WeekChallengeManager::OnMergeItem()
{
    Count(DoMerge, 1);
}
void WeekChallengeManager::OnFinishTask()
{
    Count(ChallengeType::FinishTask, 1);
}

// Orders only count when one is served.
void WeekChallengeManager::CheckAllTask()
{
    for (const ChallengeType type : { UseDiamond, GetStar, DoMerge })
        CheckTask(type);
}

// One that is paid may, by its stars, finish others of this list.
void WeekChallengeManager::CheckTask(ChallengeType type)
{
    for (const ChallengeItem& challenge : GetPlayingTask())
        if (challenge.type == type && GetTodayTypeProgress(type) >= GetNeedCount(challenge)
            && IsPlaying(challenge))
            FinishTask(challenge);
}

bool WeekChallengeManager::IsPlaying(const ChallengeItem& challenge) const
{
    return std::ranges::any_of(GetPlayingTask(), [&challenge](const ChallengeItem& open) {
        return open.type == challenge.type && open.needCount == challenge.needCount;
    });
}

void WeekChallengeManager::FinishTask(const ChallengeItem& challenge)
{
    auto& batch = *GameRewardManager::Instance();
    const bool isOthers = batch.HasReward(); // somebody is about to show it, and shows these with it
    MarkFinished(challenge);
    challenge.rewards.Accept("ChallengeDayTask");
    if (!CollectedAllWeekGift())
        AddWeekCoins(challenge.weekCoinCount);
    if (!isOthers)
        batch.Finished();
    SaveData();
    ShowFinished(challenge);
}

void WeekChallengeManager::MarkFinished(const ChallengeItem& challenge)
{
    std::vector<int>& done = dayData.finishIndex;
    if (!dayData.isFirstLadder) {
        const int index = static_cast<int>(done.size());
        QuillvanePlugin::GA.LogEvent(fmt::format("WeekChallenge:DaySecondFinish:{}", index));
        done.push_back(index);
        return;
    }
    const auto& ladder = GetTodayConfig().ladder1;
    for (int i = 0; i < static_cast<int>(ladder.size()); ++i) {
        if (ladder[i].type != challenge.type || ladder[i].needCount != challenge.needCount
            || Contains(done, i))
            continue;
        QuillvanePlugin::GA.LogEvent(fmt::format("WeekChallenge:DayFirstFinish:{}", i));
        done.push_back(i);
        TAAnalytics::TrackActicityFinish({ .type = "DayChallenge",
                                             .stage = static_cast<int>(ladder.size()),
                                             .finish = static_cast<int>(done.size()) },
            true, TAAnalytics::GetAnalyticsTime(GlobalVars::TimeNow() - dayData.startTick));
        break;
    }
    if (done.size() >= ladder.size())
        EndFirstLadder();
}

void WeekChallengeManager::EndFirstLadder()
{
    dayData.isFirstLadder = dayData.collecedReward = false;
    dayData.finishIndex.clear();
}

void WeekChallengeManager::AddWeekCoins(int count)
{
    weekData.weekCoin += count;
    for (std::size_t i = 0; i < WeekRewards().size(); ++i) {
        const WeekItem& gift = WeekRewards()[i];
        if (weekData.weekCoin < gift.needCount || Contains(weekData.collectedReward, gift.id))
            continue;
        weekData.collectedReward.push_back(gift.id);
        QuillvanePlugin::GA.LogEvent(fmt::format("WeekChallenge:WeekFinish:{}", i));
        gift.rewards.Accept("ChallengeWeekTask");
        waittingPlayWeekGiftEffect |= MergeLogic::IsPlayed();
    }
}

// On the board, the next one opens when this one has been celebrated.
void WeekChallengeManager::ShowFinished(const ChallengeItem& challenge)
{
    auto* windows = UIWindowManager::Instance();
    if (MergeLogic::IsPlayed() && windows && windows->HasLoad<UIMergeItemBar>()) {
        windows->Get<UIMergeItemBar>().OnFinishDayChallenge(challenge, [] {
            if (auto* week = Instance())
                week->CheckAllTask();
        });
        MergeLogic::Instance()->mergeScreen->RefreshGiftBtn();
        return;
    }
    if (windows && windows->HasLoad<UIResPanel>())
        windows->Get<UIResPanel>().RefreshAll();
    CheckAllTask();
}

// --- What is shown ---

const WeekChallengeManager::DayChallenge& WeekChallengeManager::ConfigOf(const DayData& day)
{
    return WeekChallengeSettingData::Instance->GetDayConfig(DateTime::FromTicks(day.startTick).dayOfWeek);
}

std::vector<WeekChallengeManager::ChallengeItem> WeekChallengeManager::GetPlayingTask() const
{
    const DayChallenge& today = GetTodayConfig();
    const auto& ladder = dayData.isFirstLadder ? today.ladder1 : today.ladder2;
    std::vector<ChallengeItem> open;
    for (int i = 0; i < static_cast<int>(ladder.size()); ++i)
        if (!Contains(dayData.finishIndex, i) && (dayData.isFirstLadder || open.empty()))
            open.push_back(ladder[i]);
    return open;
}

std::vector<WeekChallengeManager::ChallengeItem> WeekChallengeManager::GetFinishedTask() const
{
    const DayChallenge& today = GetTodayConfig();
    if (dayData.isFirstLadder)
        return Pick(today.ladder1, dayData.finishIndex);
    std::vector<ChallengeItem> done = today.ladder1;
    std::ranges::copy(Pick(today.ladder2, dayData.finishIndex), std::back_inserter(done));
    return done;
}

int WeekChallengeManager::GetTodayTypeProgress(ChallengeType type) const
{
    return CountOf(dayData, type);
}

int WeekChallengeManager::GetNeedCount(const ChallengeItem& challenge) const
{
    if (challenge.type != GetStar && challenge.type != ChallengeType::FinishTask)
        return challenge.needCount;
    return static_cast<int>(std::ceil(static_cast<float>(challenge.needCount) / dayData.difficultyTime));
}

std::string WeekChallengeManager::GetTaskStr(const ChallengeItem& challenge, bool withPictures) const
{
    std::string key = "UIWeekChallenge_TaskTip";
    if (challenge.type == UseDiamond)
        key = withPictures ? "UIWeekChallenge_SpendTip_sprite" : "UIWeekChallenge_SpendTip";
    else if (challenge.type == GetStar)
        key = withPictures ? "UIWeekChallenge_StarTip_sprite" : "UIWeekChallenge_StarTip";
    else if (challenge.type == DoMerge)
        key = "UIWeekChallenge_MergeTip";
    return FilledText(key, GetNeedCount(challenge));
}

bool WeekChallengeManager::CollectedAllWeekGift() const
{
    return weekData.endTick == 0 || weekData.collectedReward.size() >= WeekRewards().size();
}

const WeekChallengeManager::WeekItem* WeekChallengeManager::GetNextWeekChallenge() const
{
    return GetLastWeekChallenge(0);
}

const WeekChallengeManager::WeekItem* WeekChallengeManager::GetLastWeekChallenge(int last) const
{
    const auto& gifts = WeekRewards();
    const auto next = std::ranges::find_if(
        gifts, [this](const WeekItem& gift) { return !Contains(weekData.collectedReward, gift.id); });
    return next == gifts.end() || next - gifts.begin() < last ? nullptr : &*(next - last);
}

std::string WeekChallengeManager::GetDayTimeStr() const
{
    return TimeUntil(dayData.endTick);
}
std::string WeekChallengeManager::GetWeekTimeStr() const
{
    return TimeUntil(weekData.endTick);
}

// --- For developers ---

void WeekChallengeManager::OnDev()
{
    for (const ChallengeType type : { UseDiamond, GetStar, DoMerge }) {
        const auto open = GetPlayingTask();
        if (const auto first = std::ranges::find(open, type, &ChallengeItem::type); first != open.end())
            CountOf(dayData, type) = GetNeedCount(*first) - 1;
    }
}

void WeekChallengeManager::DevReset()
{
    ResetDayData();
    weekData = { .endTick = PaidTime::EndOfWeek() };
    SaveData();
}
