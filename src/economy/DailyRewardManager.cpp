/*
 * Hands out the two presents of the day and tells which can still be had. A free one is limited by
 * a saved flag of its own, while one for an advert depends on whether the advert is on offer. Both
 * ways end in Give, which begins the day, hands over the item, saves the user and refreshes the
 * gift button.
 */
#include "economy/DailyRewardManager.h"

#include "board/MergeLogic.h"
#include "economy/GameRewardManager.h"
#include "economy/MergeBaseSettingData.h"
#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shell/PaidTime.h"

namespace {
// 1 once today's was taken.
constexpr const char* PackKey = "GetDailyRewardA";
constexpr const char* EnergyKey = "GetDailyRewardB";

void Give(int mergeId, bool isFree, const char* key)
{
    DailyRewardManager::PreDayLogic(); // on the very first day nobody has begun it
    // Only a free present looks at the flag and sets it. One for an advert leaves it alone, so the
    // free one can still be had afterwards.
    if (isFree && DB::GetInt(key) != 0)
        return;
    if (isFree)
        DB::SetInt(key, 1);
    MergeReward::Item(mergeId).Accept("DailyReward");
    GameRewardManager::Instance()->Finished();
    LocalUser::Current().SaveUserData();
    MergeLogic::Instance()->mergeScreen->RefreshGiftBtn();
}
}

void DailyRewardManager::PreDayLogic()
{
    PaidTime::BeginsDay("DailyRewardDay", { PackKey, EnergyKey });
}

bool DailyRewardManager::IsActive()
{
    return LocalUser::Current().mergeLevel >= MergeBaseSettingData::Instance->OpenDailyRewardLevel
        && ModuleSwitch::Instance->DailyReward.IsActive();
}

// Reads the flag without beginning the day, so PreDayLogic has to come first for today's answer.
bool DailyRewardManager::CanGetFreeReward()
{
    return DB::GetInt(PackKey) == 0;
}
bool DailyRewardManager::CanGetAdsPack()
{
    return QuillvanePlugin::Ads.IsActive(PackAds);
}
bool DailyRewardManager::CanGetFreeEnergy()
{
    return DB::GetInt(EnergyKey) == 0;
}
bool DailyRewardManager::CanGetAdsEnergy()
{
    return QuillvanePlugin::Ads.IsActive(EnergyAds);
}
int DailyRewardManager::GetRedDotCount()
{
    // Each true counts as 1: both free presents and one advert make 3.
    return CanGetFreeReward() + CanGetFreeEnergy() + CanGetAdsEnergy() + CanGetAdsPack();
}
bool DailyRewardManager::FinishedAllCollect()
{
    return GetRedDotCount() == 0;
}

void DailyRewardManager::GetPack(bool isFree)
{
    Give(Pack, isFree, PackKey);
}
void DailyRewardManager::GetEnergy(bool isFree)
{
    Give(Energy, isFree, EnergyKey);
}
