/*
 * Loads the token table, starts the attribution service and feeds it events through the paced
 * queue. LogEvent only queues; Update sends, and only while Active is set, so earlier events wait.
 * Init must come first, because without the table no event has a token and LogEvent throws.
 */
#include "sdk/QVAdjust.h"

#include "engine/core/JsonRecords.h"
#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/QuillvanePluginSetting.h"
#include "sdk/outside/OutsideServices.h"
#include "shell/GlobalVars.h"

void QVAdjust::Init()
{
    AdjustTokenSetting::Instance = QVSetting::RuntimeLoad<AdjustTokenSetting>();
    PluginDebug::Log("QVAdjust", "Init");
    EventAttribution& service = *OutsideServices::Current().eventAttribution;
    service.Start(QuillvanePluginSetting::Android().AdjustToken, QuillvanePlugin::DevelopMode);
    service.RequestAdvertisingId([](const std::string& id) { GlobalVars::m_IDFA_ID = id; });
    service.ShareData(
        "google_dma", { { "eea", "1" }, { "ad_personalization", "1" }, { "ad_user_data", "1" } });
}

const std::string* QVAdjust::GetValidateToken(std::string_view eventName) const
{
    if (!AdjustTokenSetting::Instance)
        return nullptr;
    const auto& items = AdjustTokenSetting::Instance->GooglePlays;
    const auto found = std::ranges::find(items, eventName, &AdjustTokenSetting::Item::eventName);
    // An entry with an empty token counts as none. The pointer leads into the loaded table, so it
    // must not be kept across another Init.
    return found == items.end() || found->token.empty() ? nullptr : &found->token;
}

void QVAdjust::LogEvent(std::string_view eventName, EventAttribution::Event event)
{
    if (!GetValidateToken(eventName))
        throw std::invalid_argument(
            fmt::format("The event {} has no token in AdjustTokenSetting.json", eventName));
    events.Push(std::move(event));
}

void QVAdjust::Update()
{
    // One event at most leaves per call, over 0.3 seconds after the last, so three queued together
    // need more than 0.6 seconds.
    if (Active)
        events.Update([](const EventAttribution::Event& event) {
            OutsideServices::Current().eventAttribution->LogEvent(event);
        });
}
