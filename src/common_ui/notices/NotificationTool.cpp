#include "common_ui/notices/NotificationTool.h"

#include "engine/core/Clock.h"
#include "engine/device/Notifications.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "sdk/QuillvanePlugin.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr std::string_view Tag = "NotifacationTool";
constexpr int ShortestDelay = 60; // minutes
constexpr int FirstHour = 10, LastHour = 21; // of the day, in which a note may come
constexpr Ticks TicksPerMinute = 60 * TicksPerSecond;
constexpr float TestSeconds = 30;

void Send(const std::string& texts, const char* icon, const char* data, float seconds)
{
    const auto text
        = [&texts](const char* part) { return LocalizationManager::GetLocalizationStr(texts + part); };
    Notifications::Schedule({ text("_Title"), text("_Content"), icon, data }, seconds);
}
}

void NotificationTool::SetHeartMaxMinutes(int minutes)
{
    heartFullTime = Clock::UtcNow() + minutes * TicksPerMinute;
}

// At night nobody is called.
int NotificationTool::GetHeartDelay()
{
    if (heartFullTime == 0 || CloudFlag::GetInt("ForceCloseNotification", 0) == 1)
        return 0;
    const Ticks wait = heartFullTime - Clock::UtcNow();
    const int delay = std::max(static_cast<int>((wait + TicksPerMinute - 1) / TicksPerMinute), ShortestDelay);
    const int hour = DateTime::FromTicks(Clock::LocalNow() + delay * TicksPerMinute).hour;
    return hour >= FirstHour && hour <= LastHour ? delay : 0;
}

void NotificationTool::SendHeartNotification(int delayMinutes)
{
    Send("HeartNotification", "iconheart", "OpenFromHeart", 60.f * delayMinutes);
}

void NotificationTool::SendRewardNotification(int delayMinutes)
{
    Send("RewardNotification", "iconreward", "OpenFromReward", 60.f * delayMinutes);
}

void NotificationTool::SendTestNotification()
{
    GameDebug::Log(Tag, "Send test notification success!");
    Send("RewardNotification", "iconheart", "OpenFromTest", TestSeconds);
}

void NotificationTool::OnStart()
{
    hasStarted = true;
    ComeBack();
}

void NotificationTool::OnApplicationFocus(bool hasFocus)
{
    if (!hasStarted)
        return;
    if (hasFocus)
        return ComeBack();
    const int delay = GetHeartDelay();
    if (delay == 0)
        return;
    GameDebug::Log(Tag, "Send notification {}", delay);
    SendHeartNotification(delay);
}

// Nobody has to be called who is here.
void NotificationTool::ComeBack()
{
    Notifications::CancelAll();
    OnAnalysis(Notifications::TakeOpened());
    heartFullTime = 0;
}

void NotificationTool::OnAnalysis(const std::string& openedBy)
{
    GameDebug::Log(Tag, "{}", openedBy.empty() ? "Null Str." : openedBy);
    for (const char* kind : { "Heart", "Reward" })
        if (openedBy == fmt::format("OpenFrom{}", kind)
            && App::StartPerDayLogic(fmt::format("Sent{}NotificationEvent", kind))) {
            QuillvanePlugin::GA.LogEvent("Notification:" + openedBy);
            QuillvanePlugin::Firebase.LogEvent("Notification_" + openedBy);
        }
}
