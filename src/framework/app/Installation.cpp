/*
 * Keeps facts about the installation and the player's age in file-level variables, from which the
 * getters answer. InitInstallation compares the stored build number with the running one to tell
 * an install, an upgrade and a normal start apart. InitPlayer derives the minutes since
 * registration, and InitLaunch turns them into a day number, so InitPlayer has to run first.
 */
#include "engine/core/Random.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/app/AppKeys.h"

#include <algorithm>

static constexpr std::string_view InstalledKey = "GameInstalled";
static constexpr std::string_view VersionKey = "ClientVersion";
static constexpr std::string_view LastVersionKey = "LastVersion"; // the one before
static constexpr std::string_view FirstVersionKey = "FirstVersion";
static constexpr std::string_view IsVersionNewUserKey = "VersionNewUser";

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
    // A number is drawn at every start, but only the first is stored; later starts get that one
    // back.
    abUser = GetOrSet(AppKeys::UserAB, Random::Range(0, 2));

    const int build = BuildVersionNum();
    // Read before the branches below overwrite the key.
    const int previousBuild = DB::GetInt(VersionKey);
    if (DB::GetInt(InstalledKey) == 0) {
        installState = InstallState::Install;
        DB::SetInt(InstalledKey, 1);
        DB::SetInt(IsVersionNewUserKey, 1);
        DB::SetInt(VersionKey, build);
        DB::SetInt(LastVersionKey, build);
        DB::SetInt(FirstVersionKey, build);
    } else if (previousBuild != build) {
        installState = InstallState::Upgrade;
        // Going from build 12 to 15 stores 12 as the last version. The first version is left as
        // the install wrote it.
        DB::SetInt(LastVersionKey, previousBuild);
        DB::SetInt(VersionKey, build);
        DB::SetInt(IsVersionNewUserKey, 0);
    } else {
        // Nothing is written here, so a player who installed this build stays a new user until the
        // first upgrade.
        installState = InstallState::Normal;
    }
    firstVersionNum = DB::GetInt(FirstVersionKey);
    lastVersionNum = DB::GetInt(LastVersionKey, build);
    isVersionNewUser = DB::GetInt(IsVersionNewUserKey) == 1;
}

void App::InitPlayer()
{
    InitUserType();

    const Ticks now = Clock::LocalNow();
    if (!DB::HasKey(AppKeys::RegDay))
        DB::SetLong(AppKeys::RegDay, now);
    registerTime = DB::GetLong(AppKeys::RegDay, now);
    // A clock set back before the registration makes this negative, which GetLT answers with day
    // 1.
    playMinutes = static_cast<int>((now - registerTime) / (TicksPerSecond * 60));
}

void App::InitLaunch()
{
    constexpr std::string_view Key = "OpenAppCount";
    openAppCount = DB::GetInt(Key) + 1;
    DB::SetInt(Key, openAppCount);
    lifeTimeDay = GetLT(playMinutes);
}

// The first 24 hours are day 1; a full day counts to the one that it begins. Past the last day it is 1 again.
int App::GetLT(int minutes)
{
    if (minutes < MinutesPerDay || minutes > LongestLife * MinutesPerDay)
        return 1;
    // Rounds up: 1441 minutes give 2 and 2881 give 3. Exactly 1440 would give 1, which the minimum
    // of 2 lifts.
    return std::max(2, (minutes + MinutesPerDay - 1) / MinutesPerDay);
}
