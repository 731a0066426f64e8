#include "framework/GameDebug.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"

static bool isLogClosed = false;

std::string GameDebug::Line(std::string_view tag, std::string_view message)
{
    return fmt::format("<QuillvaneApp><{}>---[{:.7G}]---{}", tag, Clock::GameTime(), message);
}

void GameDebug::CloseLog(bool isClosed)
{
    isLogClosed = isClosed;
}
bool GameDebug::IsClosed()
{
    return isLogClosed;
}

void GameDebug::Log(std::string_view tag, std::string_view message)
{
    if (!isLogClosed)
        ::Log::Write(Line(tag, message));
}

void GameDebug::DebugTrace(std::string_view tag, std::string_view message)
{
    Log(tag, message);
}

void GameDebug::LogError(std::string_view tag, std::string_view message)
{
    if (!isLogClosed)
        ::Log::WriteError(Line(tag, message));
}
