#include "engine/core/Random.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/app/AppKeys.h"

#include <algorithm>

namespace {
constexpr char ClientVersionKey[] = "ClientVersion";
constexpr char FirstVersionKey[] = "FirstVersion";
constexpr char GameInstalledKey[] = "GameInstalled";
constexpr char LastVersionKey[] = "LastVersion";
constexpr char OpenAppCountKey[] = "OpenAppCount";
constexpr char VersionNewUserKey[] = "VersionNewUser";
}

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
    abUser = GetOrSet(AppKeys::UserAB, Random::Range(0, 2));

    const int build = BuildVersionNum();
    const int previousBuild = DB::GetInt(ClientVersionKey);
    if (DB::GetInt(GameInstalledKey) == 0) {
        installState = InstallState::Install;
        DB::SetInt(GameInstalledKey, 1);
        DB::SetInt(VersionNewUserKey, 1);
        DB::SetInt(ClientVersionKey, build);
        DB::SetInt(LastVersionKey, build);
        DB::SetInt(FirstVersionKey, build);
    } else if (previousBuild != build) {
        installState = InstallState::Upgrade;
        DB::SetInt(LastVersionKey, previousBuild);
        DB::SetInt(ClientVersionKey, build);
        DB::SetInt(VersionNewUserKey, 0);
    } else {
        installState = InstallState::Normal;
    }
    firstVersionNum = DB::GetInt(FirstVersionKey);
    lastVersionNum = DB::GetInt(LastVersionKey, build);
    isVersionNewUser = DB::GetInt(VersionNewUserKey) == 1;
}

void App::InitPlayer()
{
    InitUserType();

    const Ticks now = Clock::LocalNow();
    if (!DB::HasKey(AppKeys::RegDay))
        DB::SetLong(AppKeys::RegDay, now);
    registerTime = DB::GetLong(AppKeys::RegDay, now);
    playMinutes = static_cast<int>((now - registerTime) / (TicksPerSecond * 60));
}

void App::InitLaunch()
{
    openAppCount = DB::GetInt(OpenAppCountKey) + 1;
    DB::SetInt(OpenAppCountKey, openAppCount);
    lifeTimeDay = GetLT(playMinutes);
}

// The first 24 hours are day 1; a full day counts to the one that it begins. Past the last day it is 1 again.
int App::GetLT(int minutes)
{
    if (minutes < MinutesPerDay || minutes > LongestLife * MinutesPerDay)
        return 1;
    return std::max(2, (minutes + MinutesPerDay - 1) / MinutesPerDay);
}
