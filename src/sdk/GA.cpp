/*
 * Queues events with or without a number and sends them from Update while Active is set.
 * LogSumEvent joins many small values into one such event, while Dimension bypasses the queue and
 * goes to the service at once.
 */
#include "sdk/GA.h"

#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePluginSetting.h"
#include "sdk/outside/OutsideServices.h"

static constexpr std::string_view Tag = "GA";

void GA::LogEvent(std::string_view name)
{
    events.Push({ std::string(name), {} });
}

void GA::LogEvent(std::string_view name, double value)
{
    events.Push({ std::string(name), value });
}

void GA::LogSumEvent(std::string_view name, double value, double threshold)
{
    auto found = sums.find(name);
    if (found == sums.end())
        found = sums.emplace(name, 0).first;
    found->second += value;
    // The whole sum is sent, with what lies above the threshold, and counting restarts at 0. With
    // a threshold of 1, the values 0.5, 0.25 and 0.5 send 1.25. Sums below it are held in memory
    // only.
    if (found->second >= threshold)
        LogEvent(name, std::exchange(found->second, 0));
}

void GA::Dimension(int number, const std::string& value)
{
    // The insertion succeeds only for a number not seen in this run, so later texts for it are
    // ignored.
    if (knownDimensions.insert(number).second)
        OutsideServices::Current().designAnalytics->SetDimension(number, value);
}

void GA::Init()
{
    PluginDebug::Log(Tag, "GAInit");
    const auto& setting = QuillvanePluginSetting::Android();
    OutsideServices::Current().designAnalytics->Start(
        setting.GA_AppId, setting.GA_AppSecret, setting.gameVersion);
}

void GA::Update()
{
    if (!Active)
        return;
    events.Update([](const Event& event) {
        PluginDebug::Log(
            Tag, "GAEvent:{}  value:{}", event.name, event.value ? fmt::format("{}", *event.value) : "");
        OutsideServices::Current().designAnalytics->LogEvent(event.name, event.value);
    });
}
