#pragma once

#include <fmt/format.h>
#include <functional>
#include <string>
#include <string_view>

// The engine's own log. It always writes: it is for bad input and broken content.
namespace Log {
void Write(std::string_view line);
void WriteError(std::string_view line);

// Writes a given error text only the first time, for mistakes that would otherwise repeat each frame.
void ErrorOnce(std::string_view line);

template <class... Args> void Info(fmt::format_string<Args...> format, Args&&... args)
{
    Write(fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args> void Error(fmt::format_string<Args...> format, Args&&... args)
{
    WriteError(fmt::format(format, std::forward<Args>(args)...));
}

// Tools and tests read along here; the lines are still written.
void SetSink(std::function<void(bool isError, std::string_view line)> sink);
}
