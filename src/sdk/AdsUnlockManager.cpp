#include "sdk/AdsUnlockManager.h"

#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"

static constexpr std::string_view CountKey = "AdsUnlockManagerAdsCount", DayKey = "AdsUnlockManager";

void AdsUnlockManager::Init()
{
    if (const int today = static_cast<int>(Clock::LocalNow() / TicksPerDay); DB::GetInt(DayKey) < today) {
        DB::SetInt(DayKey, today);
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
