#pragma once

#include <fmt/format.h>
#include <string>
#include <string_view>
#include <utility>

// The game's own log: one line a call, with the writer's name and the game time. It is silent outside develop
// mode; a silent call builds no text.
namespace GameDebug {
void CloseLog(bool isClosed);
std::string Line(std::string_view tag, std::string_view message); // as it is written
bool IsClosed();

void Log(std::string_view tag, std::string_view message);
// Points in the program's course, such as changes of state.
void DebugTrace(std::string_view tag, std::string_view message);
void LogError(std::string_view tag, std::string_view message);

// The same with a text to fill in: Log("Screen", "{} by {}", width, height).
template <class First, class... More>
void Log(std::string_view tag, fmt::format_string<First, More...> format, First&& first, More&&... more)
{
    if (!IsClosed())
        Log(tag,
            std::string_view(fmt::format(format, std::forward<First>(first), std::forward<More>(more)...)));
}
template <class First, class... More>
void DebugTrace(
    std::string_view tag, fmt::format_string<First, More...> format, First&& first, More&&... more)
{
    if (!IsClosed())
        DebugTrace(tag,
            std::string_view(fmt::format(format, std::forward<First>(first), std::forward<More>(more)...)));
}
template <class First, class... More>
void LogError(std::string_view tag, fmt::format_string<First, More...> format, First&& first, More&&... more)
{
    if (!IsClosed())
        LogError(tag,
            std::string_view(fmt::format(format, std::forward<First>(first), std::forward<More>(more)...)));
}
}
