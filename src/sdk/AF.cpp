#include "sdk/AF.h"

#include "framework/GameDebug.h"

void AF::LogEvent(std::string_view name)
{
    GameDebug::Log("AF", name);
}
