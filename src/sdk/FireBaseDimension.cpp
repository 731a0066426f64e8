#include "sdk/FireBaseDimension.h"

#include "framework/GameDebug.h"

void FireBaseDimension::LogEvent(std::string_view name, const std::vector<FireBaseParameter>& parameters)
{
    if (GameDebug::IsClosed())
        return;
    std::string line(name);
    for (const FireBaseParameter& parameter : parameters)
        std::visit([&](const auto& value) { line += fmt::format(" {}={}", parameter.name, value); },
            parameter.value);
    GameDebug::Log("Firebase", line);
}

void FireBaseDimension::SetUserProperty(std::string_view key, std::string_view value)
{
    GameDebug::Log("Firebase", "user {}={}", key, value);
}

void FireBaseDimension::ReportException(std::string_view message)
{
    GameDebug::Log("Firebase", "report: {}", message);
}
