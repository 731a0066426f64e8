/*
 * Passes both kinds of message through GameDebug::Line to the engine's log; neither Write nor
 * WriteError tests IsOpen, which is left to the Log template.
 */
#include "sdk/PluginDebug.h"

#include "engine/core/Log.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"

bool PluginDebug::IsOpen()
{
    return QuillvanePlugin::DevelopMode;
}
void PluginDebug::Write(std::string_view tag, std::string_view message)
{
    ::Log::Write(GameDebug::Line(tag, message));
}
void PluginDebug::WriteError(std::string_view tag, std::string_view message)
{
    ::Log::WriteError(GameDebug::Line(tag, message));
}
