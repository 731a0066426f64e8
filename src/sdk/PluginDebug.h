#pragma once

#include <fmt/format.h>
#include <string_view>
#include <utility>

// The log of the work with outside services: errors always, the rest in develop mode.
namespace PluginDebug {
bool IsOpen();
void Write(std::string_view tag, std::string_view message);
void WriteError(std::string_view tag, std::string_view message);

template <class... Args> void Log(std::string_view tag, fmt::format_string<Args...> format, Args&&... args)
{
    if (IsOpen())
        Write(tag, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogError(std::string_view tag, fmt::format_string<Args...> format, Args&&... args)
{
    WriteError(tag, fmt::format(format, std::forward<Args>(args)...));
}
}
