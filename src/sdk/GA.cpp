#include "sdk/GA.h"

#include "framework/GameDebug.h"

void GA::LogEvent(std::string_view name)
{
    GameDebug::Log("GA", name);
}

void GA::LogEvent(std::string_view name, double value)
{
    GameDebug::Log("GA", "{} {}", name, value);
}

void GA::LogSumEvent(std::string_view name, int value, int)
{
    LogEvent(name, value);
}
