/*
 * Decides whether this player is followed and, if so, starts the game analytics and attaches the
 * handlers for purchases and adverts. Events go to the service at once through Track. User
 * properties gather in changedProperties instead, and Update sends them together. The service is
 * also given GetDynamicSuperProperties, which reads the player's current state whenever it is
 * called.
 */
#include "sdk/ZazazEderidezIduvarive.h"

#include "board/MergeLogic.h"
#include "economy/HeartManager.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Random.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "sdk/ABTestManager.h"
#include "sdk/DebugSwitch.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/ThinkingAnalyticsSettingData.h"
#include "sdk/TimeText.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/ModuleSwitch.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
constexpr const char* Server = ""; // the service knows its own
constexpr std::string_view SampledKey = "UseZazazEderidezIduvarive";
constexpr std::string_view DeveloperKey = "ZazazEderidezIduvariveDEV";

// A later value for the same name replaces the earlier one until Update sends them.
Json changedProperties = Json::object();

GameAnalytics& Service()
{
    return *OutsideServices::Current().gameAnalytics;
}

bool HasLog()
{
    // Without a loaded DebugSwitch there is no log.
    return DebugSwitch::Instance && DebugSwitch::Instance->ShowThinkAnalyticsLog;
}

void LogLine(const char* what, const std::string& event, const Json& properties)
{
    if (HasLog())
        GameDebug::Log(fmt::format("Debug_ThinkingAnalytics_{}", what), "{} ## {}", event, properties.dump());
}

void OnBuy(const PurchaseManager::PurchaseOrder& order, const std::string&)
{
    // Orders in other states are not reported.
    if (order.state != PurchaseManager::PurchaseOrder::OrderState::Complete)
        return;
    const std::string now = TimeText(GlobalVars::TimeNow());
    // This goes to the service directly, while the two properties below wait for Update.
    Service().UserSetOnce({ { "first_pay_time", now } });
    changedProperties["last_pay_time"] = now;
    changedProperties["total_pay"] = QuillvanePlugin::purchase.TotalPayByConfigPrice();
    // if_first is true at a purchase count of 0 or 1, and false from 2 on.
    ZazazEderidezIduvarive::Track("Purchase",
        { { "goods_id", order.title }, { "if_first", QuillvanePlugin::purchase.PurchaseCount() < 2 },
            { "pay_amount", order.price }, { "pay_currency", "USD" } });
}

void OnAdvert(AdType type, const std::string& logicPoint, double revenue, const std::string&)
{
    if (type == AdType::Video)
        ZazazEderidezIduvarive::Track("ads_reward", { { "ads_type", logicPoint }, { "revenue", revenue } });
}
}

// --- Start ---

void ZazazEderidezIduvarive::InitSDK()
{
    // For a player who is not followed the handlers are not attached either, so purchases and
    // adverts lead to no reports from here.
    if (!IsFollowed())
        return;
    Service().Start(
        ThinkingAnalyticsSettingData::Instance->APPID_Android, Server, HasLog(), GetDynamicSuperProperties);
    QuillvanePlugin::purchase.OnBuyAnalytics.Add(OnBuy);
    QuillvanePlugin::Ads.OnCompleteShowAds.Add(OnAdvert);
}

bool ZazazEderidezIduvarive::IsFollowed()
{
    if (ThinkingAnalyticsSettingData::Instance->APPID_Android.empty()
        || !ModuleSwitch::Instance->ThinkingAnalytics.IsActive())
        return false;
    // Tested before the sampling, so a developer's save gets no draw.
    if (HasOpenDev()) {
        OnOpenDev();
        return false;
    }
    // The language comes first: a player in another language gets no draw yet, and one is made if
    // a later start finds English.
    return LocalizationManager::CurLanguage() == GameLanguage::English && CheckSampling();
}

// Drawn once for each save.
bool ZazazEderidezIduvarive::CheckSampling()
{
    // The result is saved, so a later change of percent or samplingVersion does not move a player
    // who was already drawn.
    if (!DB::HasKey(SampledKey)) {
        const ThinkingAnalyticsSettingData& setting = *ThinkingAnalyticsSettingData::Instance;
        // With samplingVersion 50 and percent 20, a player who began with 49 is followed without a
        // draw; one who began with 50 is followed when the draw is below 20.
        const bool isSampled
            = App::FirstVersionNum() < setting.samplingVersion || Random::Range(0, 100) < setting.percent;
        DB::SetInt(SampledKey, isSampled ? 1 : 0);
    }
    return DB::GetInt(SampledKey) == 1;
}

bool ZazazEderidezIduvarive::HasOpenDev()
{
    // The key stays in the save, so a save once opened in develop mode is left out afterwards,
    // whatever the mode.
    return App::DevelopMode() || DB::HasKey(DeveloperKey);
}

void ZazazEderidezIduvarive::OnOpenDev()
{
    // The key is also the sign that IsDev was already reported, so the rest runs once for each
    // save.
    if (DB::HasKey(DeveloperKey))
        return;
    DB::SetInt(DeveloperKey, 1);
    UserSet("IsDev", true);
    // UserSet only gathers, so Update must hand IsDev over before the service is flushed and
    // stopped.
    Update();
    Service().Flush();
    Service().Stop();
}

// --- Reports ---

void ZazazEderidezIduvarive::Track(const std::string& event, const GameAnalytics::Properties& properties)
{
    LogLine("Track", event, properties);
    Service().Track(event, properties);
}

void ZazazEderidezIduvarive::UserSet(const std::string& name, const GameAnalytics::Properties& value)
{
    // Nothing is sent here; the value waits for the next Update.
    changedProperties[name] = value;
}

void ZazazEderidezIduvarive::Update()
{
    if (changedProperties.empty())
        return;
    LogLine("UserSet", "", changedProperties);
    // The exchange hands over what was gathered and leaves an empty object, so no change is sent
    // twice.
    Service().UserSet(std::exchange(changedProperties, Json::object()));
}

void ZazazEderidezIduvarive::Forget()
{
    // Unsent properties are dropped, not sent, so they cannot reach the next run in the same
    // process.
    changedProperties = Json::object();
}

GameAnalytics::Properties ZazazEderidezIduvarive::GetDynamicSuperProperties()
{
    const LocalUser& user = LocalUser::Current();
    const PurchaseManager& purchases = QuillvanePlugin::purchase;
    Json properties { { "curr_pay", purchases.TotalPayByConfigPrice() },
        { "pay_times", purchases.PurchaseCount() }, { "curr_level", user.mergeLevel },
        { "curr_energy", HeartManager::HeartCount() }, { "curr_coin", user.coins },
        { "curr_stars", user.star }, { "curr_diamond", user.diamond },
        { "curr_roomIndex", user.availableRoomIndex } };
    // Without test groups the property is left out rather than sent empty.
    if (const auto groups = ABTestManager::GetEventTestListToTA(); !groups.empty())
        properties["ab_event_text"] = groups;
    // The board can be null, and then the energy state is left out.
    if (const MergeLogic* board = MergeLogic::Instance())
        properties["curr_energy_state"] = board->IsBoosterMode();
    return properties;
}
