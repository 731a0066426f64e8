/*
 * Answers with a short tip, a log line that names the window, or both.
 */
#include "common_ui/PlannedWindow.h"

#include "common_ui/UIGameTips.h"
#include "engine/core/Log.h"
#include "shell/LocalUser.h"

namespace {
constexpr float ToastSeconds = 2;
}

void OpenPlannedWindow(std::string_view windowName)
{
    SkipPlannedWindow(windowName);
    UIGameTips::ShowLocalizationTips("UI_ComingSoon", ToastSeconds);
}

void OpenPlannedWindow(std::string_view windowName, int openLevel, const std::string& lockedText)
{
    // A player at openLevel itself is no longer locked out: with 5, level 4 gets lockedText and
    // level 5 the general tip.
    if (LocalUser::Current().mergeLevel < openLevel)
        UIGameTips::ShowTextTips(lockedText, ToastSeconds);
    else
        OpenPlannedWindow(windowName);
}

void SkipPlannedWindow(std::string_view windowName)
{
    Log::Info("The window {} is not there yet", windowName);
}
