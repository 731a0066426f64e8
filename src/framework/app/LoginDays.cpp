#include "framework/App.h"
#include "framework/DB.h"

static int lastLoginDay = 0;
static int totalLoginCount = 0, todayLoginCount = 0, continuousLoginCount = 0;

int App::LastLoginDay()
{
    return lastLoginDay;
}
int App::TotalLoginCount()
{
    return totalLoginCount;
}
int App::TodayLoginCount()
{
    return todayLoginCount;
}
int App::ContinuousLoginCount()
{
    return continuousLoginCount;
}

static int Today()
{
    return DateTime::FromTicks(Clock::LocalNow()).dayOfYear;
}

static void Store(std::string_view key, int& count, int value)
{
    count = value;
    DB::SetInt(key, value);
}

void App::RefreshAppLanuchInfo()
{
    const int today = Today();
    Store("LastLoginDay", lastLoginDay, DB::GetInt("LastLoginDay", today));
    Store("TotalLoginCount", totalLoginCount, DB::GetInt("TotalLoginCount", 1));
    Store("ContinuousLoginCount", continuousLoginCount, DB::GetInt("ContinuousLoginCount", 1));
    todayLoginCount = DB::GetInt("TodayLoginCount") + 1;

    const int daysSince = (today - lastLoginDay + 365) % 365;
    if (daysSince == 0) {
        Store("TodayLoginCount", todayLoginCount, todayLoginCount);
        OnTodayLogin();
        return;
    }

    const bool hasInterrupted = daysSince > 1;
    Store("ContinuousLoginCount", continuousLoginCount, hasInterrupted ? 1 : continuousLoginCount + 1);
    OnContinuousLogin(hasInterrupted);
    Store("LastLoginDay", lastLoginDay, today);
    Store("TotalLoginCount", totalLoginCount, totalLoginCount + 1);
    Store("TodayLoginCount", todayLoginCount, 1);
    DB::DeleteKey("EveryDayFlag");
    OnLoginDayChange(daysSince);
    OnTodayLogin();
}

// The day's flags are kept in one text, each behind a line feed.
bool App::StartPerDayLogic(std::string_view flag)
{
    const std::string used = DB::GetString("EveryDayFlag");
    const std::string line = "\n" + std::string(flag);
    if (lastLoginDay != Today() || (used + "\n").find(line + "\n") != used.npos)
        return false;
    DB::SetString("EveryDayFlag", used + line);
    return true;
}
