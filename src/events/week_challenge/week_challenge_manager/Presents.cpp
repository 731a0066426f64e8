#include "common_ui/MapPopManager.h"
#include "common_ui/UIGameTips.h"
#include "economy/GameRewardManager.h"
#include "engine/core/JsonRecords.h"
#include "events/week_challenge/WeekChallengeManager.h"
#include "framework/DB.h"
#include "ui/UIWindow.h"

namespace {
constexpr const char *PopTipKey = "WeekChallenge_PopTip", *LateKey = "WeekChallengeLateReward",
                     *DailySource = "ChallengeDayGift";
constexpr int DailyBox = 4;
}

// --- The day's present ---

void WeekChallengeManager::GetDailyChallengeRewrad()
{
    if (!CanGetDailyReward()) // its day has just ended
        return;
    dayData.collecedReward = true;
    GetTodayConfig().dailyReward.Accept(DailySource);
    SaveData();
    GameRewardManager::Instance()->BoxId(DailyBox).BoxType(0).Show(WindowMode::Pop);
}

void WeekChallengeManager::KeepLateRewards()
{
    for (DayData& day : otherDays.records) {
        if (!day.HasPresent())
            continue;
        day.collecedReward = true;
        const auto& present = ConfigOf(day).dailyReward.mergeRewards;
        auto late = DB::GetList<MergeReward>(LateKey);
        late.insert(late.end(), present.begin(), present.end());
        DB::SetList(LateKey, late);
        OfferLateReward();
    }
}

bool WeekChallengeManager::HasLateReward()
{
    return DB::HasKey(LateKey);
}

void WeekChallengeManager::GetLateReward()
{
    const auto late = DB::GetList<MergeReward>(LateKey);
    DB::DeleteKey(LateKey);
    for (const MergeReward& reward : late)
        reward.Accept(DailySource);
    if (!late.empty())
        GameRewardManager::Instance()->BoxId(DailyBox).BoxType(0).Show(WindowMode::Pop);
}

void WeekChallengeManager::OfferLateReward()
{
    if (!HasLateReward())
        return;
    MapPopManager::Add("PopWeekChallengeReward")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(100)
        .SetCondition(HasLateReward)
        .SetPop([] {
            GetLateReward();
            UIGameTips::ShowLocalizationTips("UIWeekChallenge_Late", 4);
        });
    MapPopManager::CheckPopWindow();
}

// --- Its window was shown once ---

bool WeekChallengeManager::PopedTipWindow()
{
    return DB::GetInt(PopTipKey) == 1;
}

void WeekChallengeManager::OnPopTipWindow()
{
    if (!PopedTipWindow())
        DB::SetInt(PopTipKey, 1);
}
