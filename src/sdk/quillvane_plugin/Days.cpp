// How long the player has been here, and what is done once a day.

#include "engine/files/Preferences.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "framework/app/AppKeys.h"
#include "sdk/QuillvanePlugin.h"

#include <charconv>

namespace {
constexpr std::string_view LastDayKey = "QVLastLoginDay", FlagsKey = "PluginEveryDayFlag";
constexpr int DaysOfYear = 365;

int Today()
{
    return DateTime::FromTicks(Clock::LocalNow()).dayOfYear;
}

// The first launch. One that cannot be read is forgotten.
Ticks ReadRegisterTime()
{
    const std::string text = Preferences::GetString(AppKeys::RegDay);
    Ticks time = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), time).ec != std::errc {}) {
        time = Clock::LocalNow();
        Preferences::SetString(AppKeys::RegDay, std::to_string(time));
    }
    return time;
}
}

void QuillvanePlugin::CountDays()
{
    RegisterTime = ReadRegisterTime();
    LastLoginDay = Today();
    LoginSpace = (LastLoginDay - Preferences::GetInt(LastDayKey, LastLoginDay) + DaysOfYear) % DaysOfYear;
    Preferences::SetInt(LastDayKey, LastLoginDay);
    PlayMinutes = static_cast<int>((Clock::LocalNow() - RegisterTime) / (60 * TicksPerSecond));
    LT = App::GetLT(PlayMinutes);
    GameDebug::Log("QuillvanePlugin", "LoginSpace = {}", LoginSpace);
    if (LoginSpace != 0)
        Preferences::Delete(FlagsKey);
}

// The day's flags are kept in one text, each behind a line feed.
bool QuillvanePlugin::StartPerDayLogic(std::string_view flag)
{
    const std::string used = Preferences::GetString(FlagsKey);
    const std::string line = fmt::format("\n{}", flag);
    if (LastLoginDay != Today() || (used + "\n").find(line + "\n") != used.npos)
        return false;
    Preferences::SetString(FlagsKey, used + line);
    return true;
}
