#include "events/hat_lottery/HatLotteryManager.h"

#include "engine/core/Random.h"
#include "events/EventRewards.h"
#include "events/hat_lottery/HatLotterySettingData.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/PaidTime.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {
constexpr const char *FreeLottery = "FreeLottery", *PlayCountKey = "HatLotteryPlayCount",
                     *PopedKey = "UIHatLottery_Poped", *FirstTimeKey = "FirstTimeHatLottery",
                     *StartKey = "DB_StartTicks_HatLottery", *DiamondsKey = "UseDiamonds_HatLottery",
                     *Name = "HatLottery";
constexpr auto Local = CountDownManager::CountDownType::Local;
constexpr int LimitedPlays = 3, ManyPlays = 9999;
constexpr int HighestCost = 160;
constexpr int AdsWithReduction = 9;

// The rounds that the player's first play loses, and what another pick costs there.
constexpr std::pair<int, int> FirstPlayLosses[] { { 14, 10 }, { 21, 20 }, { 24, 40 } };

const std::pair<int, int>* FirstPlayLoss(int round)
{
    const auto* loss = std::ranges::find(FirstPlayLosses, round, &std::pair<int, int>::first);
    return loss == std::end(FirstPlayLosses) ? nullptr : loss;
}

const HatLotterySettingData& Settings()
{
    return *HatLotterySettingData::Instance;
}

TAAnalytics::Activity Play(bool isPayer)
{
    return { .type = "HatLottery",
        .id = HatLotteryManager::GetPlayCount(),
        .stage = Settings().MaxRound,
        .isPayer = isPayer };
}
}

// --- The day ---

bool HatLotteryManager::IsOpenAble()
{
    const auto* calendar = ActivityManager::Instance();
    return (!calendar || calendar->IsActive(ActivityIdentifier::HatLottery))
        && ModuleSwitch::Instance->HatLottery.IsActive()
        && LocalUser::Current().mergeLevel >= Settings().OpenHatLotteryLevel;
}

// Its content may still be on its way.
bool HatLotteryManager::IsActive()
{
    return IsOpenAble() && GameBundleManager::HasLoaded(Bundle);
}

void HatLotteryManager::Init()
{
    keepRewards.clear();
    FirstTimePlay = false;
    GiveWhatWasLeft(Name);
    CheckDay();
}

void HatLotteryManager::CheckDay()
{
    if (PaidTime::BeginsDay("HatLotteryDay", { PlayCountKey }))
        SetPopedToday(false);
    auto& countDowns = *CountDownManager::Instance();
    countDowns.StartCountDown(FreeLottery, countDowns.TodayTimeRemainingSecond(), Local);
    countDowns.OnComplete(FreeLottery, Local, CheckDay);
}

bool HatLotteryManager::PopedToday()
{
    return DB::GetInt(PopedKey) == 1;
}

void HatLotteryManager::SetPopedToday(bool isPoped)
{
    DB::SetInt(PopedKey, isPoped ? 1 : 0);
}

int HatLotteryManager::GetPlayCount()
{
    return DB::GetInt(PlayCountKey);
}

int HatLotteryManager::GetPrice()
{
    return Settings().GetPlayPrice(GetPlayCount());
}

bool HatLotteryManager::IsBUser()
{
    return CloudFlag::GetInt("HatLotteryLimitUser", 0) == 1;
}

int HatLotteryManager::GetPlayLimit()
{
    return IsBUser() ? LimitedPlays : ManyPlays;
}

const std::string& HatLotteryManager::GetCountDown()
{
    return CountDownManager::Instance()->GetCountDownExtendStr(FreeLottery, Local);
}

void HatLotteryManager::LogPlay(int cost)
{
    QuillvanePlugin::GA.LogEvent("HatLottery:Play");
    QuillvanePlugin::Firebase.LogEvent("HatLottery_Play");
    startUseDiamonds = cost;
}

// --- A play ---

void HatLotteryManager::StartPlay()
{
    for (const MergeReward& reward : KeptForLater(Name)) // of a play that nobody has ended
        reward.Accept(TAG);
    keepRewards.clear();
    m_currentRound = 1;
    m_costCount = m_adsCount = 0;
    DB::SetInt(PlayCountKey, GetPlayCount() + 1);
    FirstTimePlay = DB::GetInt(FirstTimeKey) == 0;
    DB::SetInt(FirstTimeKey, 1);
    DB::SetLong(StartKey, GlobalVars::TimeNow());
    TAAnalytics::TrackActicityStart(Play(startUseDiamonds > 0));
    DB::SetInt(DiamondsKey, std::exchange(startUseDiamonds, 0));
    KeepForLater(Name, {});
}

bool HatLotteryManager::IsFinish()
{
    return Settings().IsFinish(m_currentRound);
}

bool HatLotteryManager::IsLuckyRound()
{
    return Settings().IsLuckyRound(m_currentRound);
}

bool HatLotteryManager::OnLottery()
{
    const bool isWon = IsWon();
    if (isWon)
        ++m_currentRound;
    else {
        ProcessHalfRewards();
        KeepForLater(Name, halfGetRewards);
    }
    return isWon;
}

bool HatLotteryManager::IsWon()
{
    if (IsLuckyRound() || Settings().IsRookieRound(m_currentRound))
        return true;
    if (FirstTimePlay)
        return !FirstPlayLoss(m_currentRound);
    const int roll = Random::Range(0, 100);
    const float reduction
        = m_adsCount > AdsWithReduction ? 0 : Settings().ReducePercent * static_cast<float>(continuousTime);
    const float chance = Settings().GetWinPercent(m_currentRound) - reduction;
    const bool isWon = static_cast<float>(roll) <= chance;
    continuousTime = isWon ? continuousTime + 1 : 0;
    GameDebug::Log(TAG, "Chance {} ({} less), roll {}: {}", chance, reduction, roll, isWon ? "win" : "lose");
    return isWon;
}

std::vector<MergeReward> HatLotteryManager::OnGetReward(bool success, int& index)
{
    std::vector<MergeReward> rewards = Settings().GetRewards(success ? m_currentRound - 1 : m_currentRound);
    index = success ? Random::Range(0, static_cast<int>(rewards.size())) : -1;
    if (success)
        AddReward(rewards.at(static_cast<std::size_t>(index)));
    return rewards;
}

void HatLotteryManager::AddReward(const MergeReward& reward)
{
    lastReward = reward;
    const auto kept = std::ranges::find_if(
        keepRewards, [&reward](const MergeReward& other) { return other.IsSame(reward); });
    if (kept == keepRewards.end())
        keepRewards.push_back(reward);
    else
        kept->count += reward.count;
    KeepForLater(Name, keepRewards);
}

bool HatLotteryManager::IsLastRewardNew()
{
    return std::ranges::any_of(
        keepRewards, [](const MergeReward& reward) { return reward.IsEquals(lastReward); });
}

// --- After a loss ---

int HatLotteryManager::GetCost()
{
    if (const auto* loss = FirstTimePlay ? FirstPlayLoss(m_currentRound) : nullptr)
        return loss->second;
    const float cost = static_cast<float>(Settings().DefaultCost)
        * std::pow(Settings().CostTime, static_cast<float>(m_costCount - 1));
    return static_cast<int>(std::min(cost, static_cast<float>(HighestCost)));
}

bool HatLotteryManager::CanWatchAds()
{
    return m_currentRound <= Settings().CanAdsRound && QuillvanePlugin::Ads.IsActive(ADS_KEY);
}

void HatLotteryManager::OnCostDiamond(int cost)
{
    ++m_costCount;
    DB::SetInt(DiamondsKey, DB::GetInt(DiamondsKey) + cost);
    KeepForLater(Name, keepRewards);
}

void HatLotteryManager::OnWatchedAds()
{
    ++m_adsCount;
    KeepForLater(Name, keepRewards);
}

void HatLotteryManager::OnGetRetryReward(const MergeReward& reward)
{
    ++m_currentRound;
    AddReward(reward);
}

// Half of each pile, and of the single things the first half.
void HatLotteryManager::ProcessHalfRewards()
{
    halfRewards.clear();
    halfGetRewards.clear();
    std::vector<MergeReward> singles;
    for (const MergeReward& reward : keepRewards) {
        if (reward.count < 2) {
            singles.push_back(reward);
            continue;
        }
        MergeReward got = reward, lost = reward;
        got.count = reward.count / 2;
        lost.count = reward.count - got.count;
        halfGetRewards.push_back(got);
        halfRewards.push_back(lost);
    }
    const auto middle = singles.begin() + static_cast<std::ptrdiff_t>(singles.size() / 2);
    halfGetRewards.insert(halfGetRewards.end(), singles.begin(), middle);
    halfRewards.insert(halfRewards.end(), middle, singles.end());
}

// --- The end ---

void HatLotteryManager::OnFinsh(bool success)
{
    for (const MergeReward& reward : success ? keepRewards : halfGetRewards)
        reward.Accept(TAG);
    TAAnalytics::Activity play = Play(startUseDiamonds > 0);
    play.process = m_currentRound - 1;
    play.cost = DB::GetInt(DiamondsKey);
    play.finish = !success ? 0 : IsFinish() ? 1 : -1;
    const Ticks start = DB::GetLong(StartKey);
    TAAnalytics::TrackActicityFinish(
        play, success, start == 0 ? 0 : TAAnalytics::GetAnalyticsTime(GlobalVars::TimeNow() - start));
    halfRewards.clear();
    halfGetRewards.clear();
    keepRewards.clear();
    FirstTimePlay = false;
    KeepForLater(Name, {});
}

void HatLotteryManager::LogQuitWin()
{
    QuillvanePlugin::GA.LogEvent(
        fmt::format("HatLottery:QuitSelf:{}", m_currentRound / HatLotterySettingData::GroupRounds));
}

void HatLotteryManager::LogQuitFail()
{
    QuillvanePlugin::GA.LogEvent(
        fmt::format("HatLottery:Fail:{}", m_currentRound / HatLotterySettingData::GroupRounds));
}
