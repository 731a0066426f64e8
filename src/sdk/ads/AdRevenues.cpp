// What adverts pay, for those who buy adverts for this game.

#include "engine/core/Guard.h"
#include "engine/files/Preferences.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/outside/OutsideServices.h"

namespace {
constexpr std::string_view Tag = "Applovin";
constexpr const char* PlatformName = "mediation";
constexpr float ReportedSum = 0.1f; // dollars; smaller sums wait

// Sends a stored total if StartPerDayLogic agrees for its flag and the total is above 0. Each
// total has a flag of its own, so one report does not take the other's turn.
void Report(const char* totalKey, const char* dayFlag, const char* event)
{
    const float total = Preferences::GetFloat(totalKey);
    if (!QuillvanePlugin::StartPerDayLogic(dayFlag) || total <= 0)
        return;
    PluginDebug::Log(Tag, " {} ={}", totalKey, total);
    QuillvanePlugin::GA.LogEvent(event, total);
}

void AddTo(const char* totalKey, float dollars)
{
    Preferences::SetFloat(totalKey, Preferences::GetFloat(totalKey) + dollars);
}

// The sum lies in the preferences, so it outlasts a run. Three adverts of 0.04 make 0.04, 0.08 and
// 0.12; the third passes 0.1, the whole 0.12 goes out and the sum begins again at 0.
void AddToPendingSum(float dollars)
{
    constexpr const char* Key = "ApplovinRevenue";
    AddTo(Key, dollars);
    const float sum = Preferences::GetFloat(Key);
    if (sum < ReportedSum)
        return;
    QuillvanePlugin::Firebase.LogEvent("purchase",
        { { FireBaseDimension::Currency, "USD" }, { FireBaseDimension::Value, sum },
            { FireBaseDimension::Coupon, "AdsRevenue" } });
    Preferences::SetFloat(Key, 0);
    QuillvanePlugin::GA.LogEvent("AdsRevenue", sum);
}

// Each advert goes out twice: with all its details under the game's own event, and as
// ad_impression, the event name that Google Analytics knows for advert revenue.
void ReportAd(const AdMediation::Ad& ad, const std::string& country)
{
    QuillvanePlugin::Firebase.LogEvent(FireBaseDimension::QVAd_Revenue,
        { { "Revenue", ad.revenue }, { "Country", country }, { "Network", ad.network },
            { "UnitId", ad.unitId }, { "Format", ad.format }, { "Placement", ad.placement },
            { "CreativeId", ad.creativeId } });
    QuillvanePlugin::Firebase.LogEvent("ad_impression",
        { { "ad_platform", PlatformName }, { "ad_source", ad.network }, { "ad_unit_name", ad.unitId },
            { "ad_format", ad.format }, { "value", ad.revenue }, { "currency", "USD" } });
}
}

// Init calls this before it starts the service, so the totals hold what adverts of earlier runs
// paid.
void ApplovinAdapter::ReportEarlierRevenues()
{
    Report("ApplovinRevenueTotal", "TotalAdsRevenueTag", "TotalAdsRevenue");
    Report("ApplovinRevenueEveryDay", "ApplovinRevenueEveryDayTag", "EveryDayAdsRevenue");
}

// ReportAd comes first and takes even an advert that paid nothing; the sums and both attribution
// services get only revenue above 0. The sums are kept as float, while attribution gets the
// revenue as it came.
void ApplovinAdapter::OnPaid(const AdMediation::Ad& ad)
{
    Guarded("The revenue of an advert", [this, &ad] {
        ReportAd(ad, country);
        const auto dollars = static_cast<float>(ad.revenue);
        if (dollars <= 0)
            return;
        AddTo("ApplovinRevenueTotal", dollars);
        AddTo("ApplovinRevenueEveryDay", dollars);
        AddToPendingSum(dollars);
        const AdRevenue revenue { ad.revenue, ad.network, ad.unitId, ad.placement };
        OutsideServices::Current().eventAttribution->LogAdRevenue(revenue);
        OutsideServices::Current().installAttribution->LogAdRevenue(revenue);
    });
}
