#include "economy/HeartManager.h"

#include "common_ui/notices/NotificationTool.h"
#include "economy/HeartConfig.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/core/CappedSum.h"
#include "engine/core/Clock.h"
#include "events/battle_pass/BattlePassManager.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/MessageCenter.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"
#include "shell/PaidTime.h"
#include "shell/local_user/UserKeys.h"

#include <algorithm>
#include <fmt/format.h>
#include <limits>

namespace {
constexpr std::string_view UsedKey = "PerDayUseHeart", IsNewRuleKey = "IsNewHeartRuleUser";
constexpr std::string_view SinceKey = "HeartRefillsSince";
constexpr std::string_view BoughtTodayKey = "AddHeartTime", AdvertsTodayKey = "WatchAdsTime"; // how often

constexpr auto Local = CountDownManager::CountDownType::Local;
constexpr int PassCapacity = 50; // more, for players with the paid battle pass
constexpr float SaveDelay = 3; // seconds after the last change

CountDownManager& CountDowns()
{
    return *CountDownManager::Instance();
}

// Until one more energy. A remote setting may be anything: the time until it is full still fits a number.
int SecondsToNext()
{
    const int longest = std::numeric_limits<int>::max() / std::max(HeartManager::MaxCount, 1);
    return std::clamp(HeartConfig::Instance->interval, 1, longest);
}

int SecondsLeft(const char* countDown)
{
    return static_cast<int>(CountDowns().GetCountDownTimeSpan(countDown, Local) / TicksPerSecond);
}

bool HasPaidPass()
{
    const auto* pass = BattlePassManager::Instance();
    return pass && pass->IsActive() && pass->CurrentData() && pass->CurrentData()->paid;
}

const std::vector<HeartConfig::HeartPrice>& PriceTable()
{
    const HeartConfig& config = *HeartConfig::Instance;
    return HeartManager::IsNewHeartRuleUser() ? config.priceGroupNew : config.priceGroup;
}

// From the last row on, the price stays.
const HeartConfig::HeartPrice& PriceRow()
{
    return PriceTable().at(std::min<std::size_t>(HeartManager::GetBuyCount(), PriceTable().size() - 1));
}

bool IsPaidSource(std::string_view source)
{
    const auto has = [source](std::string_view part) { return source.find(part) != source.npos; };
    return has("NoviceGift") || has("BattlePassVIP") || (has("Shop_") && !has("Shop_BuyCoin"));
}
}

// --- Life ---

void HeartManager::CalcMaxHeart()
{
    MaxCount = CappedSum(std::max(HeartConfig::Instance->maxCount, 0), HasPaidPass() ? PassCapacity : 0);
}

void HeartManager::LoadHeart()
{
    CalcMaxHeart();
    HeartOnLogin = heartCount = std::max(DB::GetInt(UserKeys::HeartCount, MaxCount), 0);
    perdayUseHeart = DB::GetInt(UsedKey);
    if (!DB::HasKey(UserKeys::HeartCount)) {
        DB::SetInt(UserKeys::HeartCount, heartCount);
        ZazazEderidezIduvarive::Track_resource_change("Heart", "Default", "Add", MaxCount, MaxCount);
    }
    TrackRemainingHeart();
    RefillSinceSave();
    LoadedHeart = true;
    if (const int gain = heartCount - HeartOnLogin; gain > 0) {
        ZazazEderidezIduvarive::Track_resource_change("Heart", "Auto", "Add", gain, heartCount);
        TrackHeart("Load", gain);
    }
}

// What was saved, and what the time since then has brought. The count-downs are kept sooner than the save: after a
// kill, they would also bring what was bought or collected last, though the player still has its price.
void HeartManager::RefillSinceSave()
{
    const Ticks untilFull = CountDowns().GetCountDownTimeSpan(KEY_FULL_COUNTDOWN, Local);
    // Only saves of older versions need the count-down.
    const Ticks ofAll = std::max(MaxCount - heartCount, 0) * (SecondsToNext() * TicksPerSecond);
    refillsSince = std::max<Ticks>(DB::GetLong(SinceKey, CountDowns().TimeUtcNow() + untilFull - ofAll), 0);
    RemoveCountDowns();
    heartCount += TakeRefilled();
    if (!IsFullHeart())
        RestartFullCountDown();
}

void HeartManager::Save()
{
    if (!LoadedHeart)
        return;
    DB::SetInt(UserKeys::HeartCount, heartCount);
    DB::SetLong(SinceKey, refillsSince);
    DB::SetInt(UsedKey, perdayUseHeart);
}

void HeartManager::Update()
{
    const Ticks now = CountDowns().TimeUtcNow();
    refillsSince = IsFullHeart() ? now : std::min(refillsSince, now); // the clock may have been set back
    if (!IsFullHeart() && !CountDowns().HasCountDown(KEY_HEART_COUNTDOWN, Local)) {
        const double left = std::max(SecondsToNext() - SecondsRefilling(), 0.);
        CountDowns().StartCountDown(KEY_HEART_COUNTDOWN, left, Local);
        CountDowns().OnComplete(KEY_HEART_COUNTDOWN, Local, &HeartManager::Refill);
    }
    if (lastUseTime > 0 && Clock::GameTime() > lastUseTime + SaveDelay) {
        Save();
        lastUseTime = 0;
    }
}

void HeartManager::PerDayLogic()
{
    PaidTime::BeginsDay("HeartDay", { AdvertsTodayKey, BoughtTodayKey });
}

// --- Refilling ---

// Up to the capacity. What has refilled of the next one stays.
int HeartManager::TakeRefilled()
{
    const Ticks now = CountDowns().TimeUtcNow(), one = SecondsToNext() * TicksPerSecond;
    const Ticks refilled = std::max<Ticks>(now - refillsSince, 0) / one;
    refillsSince = std::min(refillsSince + refilled * one, now);
    return static_cast<int>(std::min<Ticks>(refilled, std::max(MaxCount - heartCount, 0)));
}

// Mostly one; more after a time in which no frame ran. With a clock that was set back, the count-down is right.
void HeartManager::Refill()
{
    const int refilled = TakeRefilled();
    if (refilled == 0)
        refillsSince = CountDowns().TimeUtcNow();
    AddHeart(std::max(refilled, 1), "Auto", true);
}

double HeartManager::SecondsRefilling()
{
    return static_cast<double>(CountDowns().TimeUtcNow() - refillsSince) / TicksPerSecond;
}

void HeartManager::RestartFullCountDown()
{
    const double all = static_cast<double>(SecondsToNext()) * (MaxCount - heartCount);
    CountDowns().StartCountDown(KEY_FULL_COUNTDOWN, all - SecondsRefilling(), Local);
}

void HeartManager::RemoveCountDowns()
{
    CountDowns().RemoveCountDown(KEY_HEART_COUNTDOWN, Local);
    CountDowns().RemoveCountDown(KEY_FULL_COUNTDOWN, Local);
}

// --- Adding and spending ---

bool HeartManager::CanUseHeart(int count)
{
    return HasInfiniteEnergy() || count <= heartCount;
}

void HeartManager::AddHeart(int count, std::string_view source, bool refresh)
{
    if (count < 1) {
        GameDebug::LogError(TAG, "添加体力必须为正数，要减少体力请调用UseHeart");
        return;
    }
    heartCount = CappedSum(heartCount, count);
    if (IsFullHeart())
        RemoveCountDowns();
    else
        RestartFullCountDown();
    if (!source.empty())
        QuillvanePlugin::GA.LogEvent(fmt::format("Heart:Get:{}", source), count);
    OnChange(source, count, refresh);
}

void HeartManager::UseHeart(std::string_view source, int count, bool refresh)
{
    if (count < 1) {
        GameDebug::LogError(TAG, "使用体力必须为正数，要增加体力请调用AddHeart");
        return;
    }
    if (HasInfiniteEnergy()) {
        if (!source.empty())
            QuillvanePlugin::GA.LogEvent(fmt::format("Heart:Cost:Infinite{}", source), count);
        return;
    }
    heartCount -= count;
    if (IsFullHeart()) {
        RemoveCountDowns();
        NotificationTool::SetHeartMaxMinutes(60);
    } else {
        RestartFullCountDown();
        const int seconds = (MaxCount - heartCount) * SecondsToNext();
        NotificationTool::SetHeartMaxMinutes((seconds - 1) / 60 + 1);
    }
    if (!source.empty())
        QuillvanePlugin::GA.LogEvent(fmt::format("Heart:Cost:{}", source), count);
    ++perdayUseHeart;
    OnChange(source, -count, refresh);
}

void HeartManager::OnChange(std::string_view source, int change, bool refresh)
{
    if (refresh)
        RefreshHeart();
    lastUseTime = Clock::GameTime();
    TrackHeart(source, change);
}

void HeartManager::RefreshHeart()
{
    MessageCenter::SendMessage(MessageName::ON_HEART_CHANGE);
}

void HeartManager::StartInfiniteEnergy()
{
    const int seconds
        = CappedSum(MergeBaseSettingData::Instance->infiniteEnergyDuration, SecondsLeft(KEY_INFINITE_ENERGY));
    CountDowns().StartCountDown(KEY_INFINITE_ENERGY, seconds, Local);
    LocalUser::Current().SetUsedInfiniteHeart(true);
    LocalUser::Current().SaveUserData(); // with the item that is used up: the count-down is kept at once
}

bool HeartManager::HasInfiniteEnergy()
{
    return CountDowns().HasCountDown(KEY_INFINITE_ENERGY, Local);
}

// --- Buying ---

int HeartManager::GetBuyCount()
{
    return DB::GetInt(BoughtTodayKey);
}
int HeartManager::GetBuyPrice()
{
    return PriceRow().price;
}
int HeartManager::GetBuyGetCount()
{
    return PriceRow().count;
}

void HeartManager::OnBuyHeart()
{
    const int count = GetBuyCount();
    QuillvanePlugin::GA.LogEvent(fmt::format("BuyHeart{}", count));
    if (count + 1 < static_cast<int>(PriceTable().size()))
        DB::SetInt(BoughtTodayKey, count + 1);
}

bool HeartManager::IsNewHeartRuleUser()
{
    const int forced = CloudFlag::GetInt("ForceNewHeartRule", 0);
    return (forced >= 0 ? forced : DB::GetInt(IsNewRuleKey, 1)) == 1;
}
void HeartManager::SetIsNewHeartRuleUser(bool isNew)
{
    DB::SetInt(IsNewRuleKey, isNew);
}

// --- Adverts ---

int HeartManager::WatchAdsTime()
{
    return DB::GetInt(AdvertsTodayKey);
}
bool HeartManager::IsDoubleTime()
{
    return WatchAdsTime() % 2 == 1;
}
std::string_view HeartManager::GetAdsLogicPoint()
{
    return IsDoubleTime() ? "AddHeartDouble" : "AddHeart";
}
bool HeartManager::CanWatchAds()
{
    return QuillvanePlugin::Ads.IsActive(GetAdsLogicPoint());
}
ShowResult HeartManager::GetAdsResult()
{
    return QuillvanePlugin::Ads.GetResult(GetAdsLogicPoint());
}
void HeartManager::OnWatchAds()
{
    DB::SetInt(AdvertsTodayKey, WatchAdsTime() + 1);
}

// --- Texts ---

std::string HeartManager::GetHeartStr()
{
    return std::to_string(heartCount);
}
const std::string& HeartManager::GetHeartTimeStr()
{
    return CountDowns().GetCountDownStandardStr(KEY_HEART_COUNTDOWN, Local);
}
const std::string& HeartManager::GetInfiniteEnergyStr()
{
    return CountDowns().GetCountDownStandardStr(KEY_INFINITE_ENERGY, Local);
}
int HeartManager::GetFullHeartTime()
{
    return IsFullHeart() ? 0 : SecondsLeft(KEY_FULL_COUNTDOWN);
}

// --- Analytics ---

void HeartManager::TrackRemainingHeart()
{
    if (!App::StartPerDayLogic("PerDayAnalyticsStartState"))
        return;
    const int bucket = std::clamp(HeartOnLogin / 100, 0, 5);
    QuillvanePlugin::GA.LogEvent(fmt::format("PerDayRemainHeart:{}", bucket));
    QuillvanePlugin::Firebase.LogEvent(fmt::format("PerDayRemainHeart_{}", bucket));
}

void HeartManager::TrackHeart(std::string_view source, int change)
{
    TAAnalytics::TraceDictionary("T0H1",
        { { "U", "" }, { "M", "1" }, { "EVENT", std::string(source) }, { "ITEMID", "0" },
            { "X", change > 0 ? "0" : "1" }, { "X_ITEM", std::to_string(std::abs(change)) },
            { "AFTER_ITEM", std::to_string(heartCount) },
            { "L", std::to_string(LocalUser::Current().mergeLevel) },
            { "IS_PAY", IsPaidSource(source) ? "1" : "0" } });
}
