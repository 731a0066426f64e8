/*
 * Keeps today's count in the save, so it survives a restart; the first Init of a day deletes it.
 * Call Init once per run, as each call adds another handler that counts every advert.
 */
#include "sdk/AdsUnlockManager.h"

#include "economy/PerDayLogicManager.h"
#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"

static constexpr const char *CountKey = "AdsUnlockManagerAdsCount", *Flag = "AdsUnlockManager";

void AdsUnlockManager::Init()
{
    if (!PerDayLogicManager::IsTodayExcuted(Flag)) {
        PerDayLogicManager::SetTodayExcute(Flag);
        DB::DeleteKey(CountKey);
    }
    QuillvanePlugin::Ads.OnCompleteShowAds.Add([](AdType, const std::string&, double, const std::string&) {
        DB::SetInt(CountKey, GetAdsCountToday() + 1);
    });
}

int AdsUnlockManager::GetAdsCountToday()
{
    return DB::GetInt(CountKey);
}
