#include "common_ui/PlannedWindow.h"

#include "engine/core/Log.h"

void OpenPlannedWindow(std::string_view windowName)
{
    Log::Info("The window {} is not there yet", windowName);
}
