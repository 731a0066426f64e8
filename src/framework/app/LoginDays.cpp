#include "framework/App.h"
#include "framework/DB.h"

static constexpr std::string_view TotalKey = "TotalLoginCount", TodayKey = "TodayLoginCount",
                                  ContinuousKey = "ContinuousLoginCount";
static constexpr std::string_view FlagsKey = "EveryDayFlag";
// Days are counted from the first of year 1. The save also keeps the day of the year, which other builds
// know.
static constexpr std::string_view DateKey = "LastLoginDate", DayOfYearKey = "LastLoginDay";

static int lastLoginDate = 0;
static int totalLoginCount = 0, todayLoginCount = 0, continuousLoginCount = 0;

static int DayOfYear(int date)
{
    return DateTime::FromTicks(date * TicksPerDay).dayOfYear;
}

static int Today()
{
    return static_cast<int>(Clock::LocalNow() / TicksPerDay);
}

int App::LastLoginDay()
{
    return DayOfYear(lastLoginDate);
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

static void Store(std::string_view key, int& count, int value)
{
    count = value;
    DB::SetInt(key, value);
}

static void StoreLoginDate(int date)
{
    lastLoginDate = date;
    DB::SetInt(DayOfYearKey, DayOfYear(date));
    DB::SetInt(DateKey, date);
}

// Another build may have stored only the day of the year: then it is the latest such day.
static int FindLoginDate(int today)
{
    constexpr int LongestSearch = 8 * 366; // leap days are rare
    const int dayOfYear = DB::GetInt(DayOfYearKey, DayOfYear(today));
    int date = DB::GetInt(DateKey);
    if (date <= 0 || DayOfYear(date) != dayOfYear)
        for (date = today; DayOfYear(date) != dayOfYear && today - date < LongestSearch;)
            --date;
    return date;
}

// With a clock that was set back, a player was away for most of a year.
static int DaysBetween(int before, int today)
{
    const int days = today - before;
    return days >= 0 ? days : 365 + days % 365;
}

void App::RefreshAppLanuchInfo()
{
    const int today = Today();
    StoreLoginDate(FindLoginDate(today));
    Store(TotalKey, totalLoginCount, DB::GetInt(TotalKey, 1));
    Store(ContinuousKey, continuousLoginCount, DB::GetInt(ContinuousKey, 1));
    todayLoginCount = DB::GetInt(TodayKey) + 1;

    const int daysSince = DaysBetween(lastLoginDate, today);
    if (daysSince == 0) {
        Store(TodayKey, todayLoginCount, todayLoginCount);
        OnTodayLogin();
        return;
    }

    const bool hasInterrupted = daysSince > 1;
    Store(ContinuousKey, continuousLoginCount, hasInterrupted ? 1 : continuousLoginCount + 1);
    OnContinuousLogin(hasInterrupted);
    StoreLoginDate(today);
    Store(TotalKey, totalLoginCount, totalLoginCount + 1);
    Store(TodayKey, todayLoginCount, 1);
    DB::DeleteKey(FlagsKey);
    OnLoginDayChange(daysSince);
    OnTodayLogin();
}

bool App::HasNewLoginDay()
{
    return lastLoginDate < Today();
}

// The day's flags are kept in one text, each behind a line feed.
bool App::IsPerDayLogicDue(std::string_view flag)
{
    const std::string used = DB::GetString(FlagsKey) + "\n";
    return lastLoginDate == Today() && used.find("\n" + std::string(flag) + "\n") == used.npos;
}

bool App::StartPerDayLogic(std::string_view flag)
{
    if (!IsPerDayLogicDue(flag))
        return false;
    DB::SetString(FlagsKey, DB::GetString(FlagsKey) + "\n" + std::string(flag));
    return true;
}
