#include "engine/core/Random.h"
#include "framework/App.h"
#include "framework/DB.h"

#include <algorithm>

static constexpr int MinutesPerDay = 24 * 60;
static constexpr int LongestLife = 720; // days

static App::InstallState installState = App::InstallState::Normal;
static bool isVersionNewUser = false;
static int firstVersionNum = 0, lastVersionNum = 0;
static int abUser = 0;
static Ticks registerTime = 0;
static int playMinutes = 0;
static int lifeTimeDay = 1;
static int openAppCount = 0;

App::InstallState App::GetInstallState()
{
    return installState;
}
bool App::IsVersionNewUser()
{
    return isVersionNewUser;
}
int App::FirstVersionNum()
{
    return firstVersionNum;
}
int App::LastVersionNum()
{
    return lastVersionNum;
}
int App::ABUser()
{
    return abUser;
}
Ticks App::RegisterTime()
{
    return registerTime;
}
int App::PlayMinutes()
{
    return playMinutes;
}
int App::LT()
{
    return lifeTimeDay;
}
int App::OpenAppCount()
{
    return openAppCount;
}

// What the key holds; a missing one is first given this value.
static int GetOrSet(std::string_view key, int firstValue)
{
    if (!DB::HasKey(key))
        DB::SetInt(key, firstValue);
    return DB::GetInt(key, firstValue);
}

void App::InitInstallation()
{
    abUser = GetOrSet("UserAB", Random::Range(0, 2));

    const int build = BuildVersionNum();
    const int previousBuild = DB::GetInt("ClientVersion");
    if (DB::GetInt("GameInstalled") == 0) {
        installState = InstallState::Install;
        DB::SetInt("GameInstalled", 1);
        DB::SetInt("VersionNewUser", 1);
        DB::SetInt("ClientVersion", build);
        DB::SetInt("LastVersion", build);
        DB::SetInt("FirstVersion", build);
    } else if (previousBuild != build) {
        installState = InstallState::Upgrade;
        DB::SetInt("LastVersion", previousBuild);
        DB::SetInt("ClientVersion", build);
        DB::SetInt("VersionNewUser", 0);
    } else {
        installState = InstallState::Normal;
    }
    firstVersionNum = DB::GetInt("FirstVersion");
    lastVersionNum = DB::GetInt("LastVersion", build);
    isVersionNewUser = DB::GetInt("VersionNewUser") == 1;
}

void App::InitPlayer()
{
    InitUserType();

    const Ticks now = Clock::LocalNow();
    if (!DB::HasKey("RegDay"))
        DB::SetLong("RegDay", now);
    registerTime = DB::GetLong("RegDay", now);
    playMinutes = static_cast<int>((now - registerTime) / (TicksPerSecond * 60));
}

void App::InitLaunch()
{
    openAppCount = DB::GetInt("OpenAppCount") + 1;
    DB::SetInt("OpenAppCount", openAppCount);
    lifeTimeDay = GetLT(playMinutes);
}

// The first 24 hours are day 1; a full day counts to the one that it begins. Past the last day it is 1 again.
int App::GetLT(int minutes)
{
    if (minutes < MinutesPerDay || minutes > LongestLife * MinutesPerDay)
        return 1;
    return std::max(2, (minutes + MinutesPerDay - 1) / MinutesPerDay);
}
