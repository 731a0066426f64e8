#include "economy/InfiniteRewardManager.h"

#include "economy/InfiniteRewardSettingData.h"
#include "framework/AppExtensions.h"
#include "framework/CountDownManager.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TAAnalytics.h"
#include "shell/ActivityManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/PaidTime.h"
#include "shop/ShopManager.h"
#include "shop/purchases/PurchaseManager.h"
#include "shop/purchases/PurchasePlace.h"

#include <algorithm>

namespace {
constexpr const char *WatchedKey = "Infinite_Watched", *DayKey = "InfiniteReward_Day";
constexpr int GroupSize = 3; // the last slot of each group is not free

const InfiniteRewardSettingData& Settings()
{
    return *InfiniteRewardSettingData::Instance;
}
}

InfiniteRewardManager::InfiniteRewardManager()
    : SingleInstance(RefuseSecond { "重复的单例：InfiniteRewardManager" })
{
    BeginDay();
    OnInit();
}

bool InfiniteRewardManager::IsOpenAble()
{
    const auto* calendar = ActivityManager::Instance();
    return (!calendar || calendar->IsActive(ActivityIdentifier::InfiniteReward))
        && LocalUser::Current().mergeLevel >= Settings().openLevel && !Settings().configs.empty()
        && ModuleSwitch::Instance->InfiniteReward.IsActive();
}

bool InfiniteRewardManager::IsShown()
{
    return IsActive() && GameBundleManager::HasLoaded(Bundle);
}

// --- Today ---

int InfiniteRewardManager::GotRewardCount()
{
    return std::max(DB::GetInt(GET_COUNT), 0);
}

bool InfiniteRewardManager::PopedToday()
{
    return DB::GetInt(POP_PERDAY) == 1;
}

void InfiniteRewardManager::SetPopedToday()
{
    DB::SetInt(POP_PERDAY, 1);
}

bool InfiniteRewardManager::WatchedAdsToday()
{
    return DB::GetInt(WatchedKey) == 1;
}

void InfiniteRewardManager::BeginDay()
{
    if (!PaidTime::BeginsDay(DayKey, { GET_COUNT, WatchedKey }))
        return;
    DB::SetInt(POP_PERDAY, 0);
    DB::DeleteKey(DB_HasAnalyticsOpen_InfiniteReward);
}

void InfiniteRewardManager::PerDayLogic()
{
    BeginDay();
    TryAnalyticsStart();
    if (Instance())
        Instance()->OnInit();
}

void InfiniteRewardManager::OnInit()
{
    constexpr auto Local = CountDownManager::CountDownType::Local;
    if (auto* countDowns = CountDownManager::Instance()) {
        countDowns->StartCountDown(TIME_KEY, countDowns->TodayTimeRemainingSecond(), Local);
        countDowns->OnComplete(TIME_KEY, Local, PerDayLogic);
    }
    items.clear();
    for (int slot = 0; slot < SlotCount; ++slot)
        items.push_back(MakeItem(GotRewardCount() + slot));
}

std::string InfiniteRewardManager::GetCountDown()
{
    return AppExtensions::GetCountdownStr(PaidTime::StartOfDay() + TicksPerDay - GlobalVars::TimeNow());
}

void InfiniteRewardManager::OnUpdate()
{
    TryAnalyticsStart();
}

// --- The slots ---

InfiniteRewardManager::InfiniteRewardItem InfiniteRewardManager::MakeItem(int index)
{
    const int freeRounds = Settings().AdsRound * GroupSize;
    if (!Settings().purchaseConfigs.empty()) {
        if (GlobalVars::IsPurchaseUser())
            return MakePaidItem(index);
        if (QuillvanePlugin::purchase.TotalPurchase() > 0 && index >= freeRounds)
            return MakePaidItem(index - freeRounds);
    }
    if (Settings().configs.empty())
        return {};
    const int step = index % static_cast<int>(Settings().configs.size());
    return { .rewards = Settings().configs[step].rewards, .IsFreeItem = step % GroupSize != GroupSize - 1 };
}

InfiniteRewardManager::InfiniteRewardItem InfiniteRewardManager::MakePaidItem(int index)
{
    const auto& groups = Settings().purchaseConfigs;
    const auto& group = groups[std::min(index / GroupSize, static_cast<int>(groups.size()) - 1)];
    const std::size_t step = index % GroupSize;
    InfiniteRewardItem item {
        .IsFreeItem = step != GroupSize - 1, .IsPayItem = true, .purchaseId = group.purchaseId
    };
    if (step < group.config.size())
        item.rewards = group.config[step].rewards;
    return item;
}

const InfiniteRewardManager::InfiniteRewardItem& InfiniteRewardManager::GetInfiniteRewardItem(int index) const
{
    return items.at(index);
}

MergeReward InfiniteRewardManager::FirstReward() const
{
    const auto& rewards = GetInfiniteRewardItem(0).rewards;
    return rewards.empty() ? MergeReward {} : rewards.front();
}

// --- Taking the first one ---

void InfiniteRewardManager::TakeReward()
{
    Give(GetInfiniteRewardItem(0));
    OnGetReward();
}

void InfiniteRewardManager::Give(const InfiniteRewardItem& item)
{
    for (const MergeReward& reward : item.rewards)
        reward.Accept(EVENT_TAG);
}

void InfiniteRewardManager::OnGetReward()
{
    DB::SetInt(GET_COUNT, GotRewardCount() + 1);
    items.erase(items.begin());
    items.push_back(MakeItem(GotRewardCount() + SlotCount - 1));
    AnalyticsGetReward();
}

bool InfiniteRewardManager::CanWatchAds()
{
    return QuillvanePlugin::Ads.IsActive(ADS_KEY);
}

void InfiniteRewardManager::TrackAdsEvent()
{
    QuillvanePlugin::Ads.TrackLogicPoint({ ADS_KEY });
    TAAnalytics::TraceAdsShow(ADS_KEY);
}

// Midnight may have come during the advert: then the first slot is another one, and stays.
void InfiniteRewardManager::OnWatchedAds(const InfiniteRewardItem& item)
{
    Give(item);
    if (FreeReward())
        return;
    DB::SetInt(WatchedKey, 1);
    OnGetReward();
}

void InfiniteRewardManager::OnBuyItem(Action onGiven)
{
    const InfiniteRewardItem& item = GetInfiniteRewardItem(0);
    GlobalVars::PurchaseSource = WithBoardOrHud(EVENT_TAG);
    ShopManager::Buy({ .purchaseCode = item.purchaseId,
                         .gives = item.rewards,
                         .rewardSource = EVENT_TAG,
                         .isLimited = true },
        std::move(onGiven));
}

std::vector<MergeReward> InfiniteRewardManager::GoodsOf(int purchaseCode)
{
    using Config = InfiniteRewardSettingData::PurchaseConfig;
    const auto& groups = Settings().purchaseConfigs;
    const auto group = std::ranges::find(groups, purchaseCode, &Config::purchaseId);
    return group == groups.end() || group->config.size() < GroupSize ? std::vector<MergeReward> {}
                                                                     : group->config[GroupSize - 1].rewards;
}

// When it was paid late, another slot may be the first by now.
void InfiniteRewardManager::OnSold(int purchaseCode)
{
    const InfiniteRewardItem& first = GetInfiniteRewardItem(0);
    if (first.IsPayItem && !first.IsFreeItem && first.purchaseId == purchaseCode)
        OnGetReward();
}

// --- Analytics ---

void InfiniteRewardManager::TryAnalyticsStart()
{
    if (!IsOpenAble() || DB::HasKey(DB_HasAnalyticsOpen_InfiniteReward))
        return;
    DB::SetInt(DB_HasAnalyticsOpen_InfiniteReward, 1);
    DB::DeleteKey(DB_LastRewardTicks_InfiniteReward);
    TAAnalytics::TrackActicityStart({ .type = EVENT_TAG });
}

void InfiniteRewardManager::AnalyticsGetReward()
{
    const Ticks now = GlobalVars::TimeNow(), last = DB::GetLong(DB_LastRewardTicks_InfiniteReward, now);
    TAAnalytics::TrackActicityFinish(
        { .type = EVENT_TAG, .finish = GotRewardCount() }, true, TAAnalytics::GetAnalyticsTime(now - last));
    DB::SetLong(DB_LastRewardTicks_InfiniteReward, now);
}
