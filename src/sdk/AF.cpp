/*
 * Logged events wait in a paced queue and reach the attribution service only from Update while
 * Active is set, so those logged earlier are held back. Init starts the service and names the
 * receiver of its install data.
 */
#include "sdk/AF.h"

#include "sdk/PluginDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/QuillvanePluginSetting.h"
#include "sdk/outside/OutsideServices.h"

void AF::LogEvent(std::string_view name, Parameters parameters)
{
    events.Push({ std::string(name), std::move(parameters) });
}

void AF::Init()
{
    PluginDebug::Log("AF", "Init");
    OutsideServices::Current().installAttribution->Start(QuillvanePluginSetting::Android().AppsFlyerKey,
        QuillvanePlugin::DevelopMode, QuillvanePlugin::OnInstallData);
}

void AF::Update()
{
    if (Active)
        events.Update([](const Event& event) {
            OutsideServices::Current().installAttribution->LogEvent(event.name, event.parameters);
        });
}
