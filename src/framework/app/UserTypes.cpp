/*
 * Keeps what kind of player this is as a set of bit flags in one number, and a score that grows
 * with certain actions. Changes of the flags go through StoreUserType, which keeps the variable
 * and DB equal.
 */
#include "engine/core/Log.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/tools/EnumName.h"

#include <map>

static constexpr std::string_view TypeKey = "App_UserType";

static int userType = static_cast<int>(App::UserType::Normal);

static void StoreUserType(int flags)
{
    userType = flags;
    DB::SetInt(TypeKey, flags);
}

void App::InitUserType()
{
    StoreUserType(DB::GetInt(TypeKey, static_cast<int>(UserType::Normal)));
}

std::string App::UserTypeText()
{
    return EnumName(static_cast<UserType>(userType));
}

bool App::IsUserType(UserType type)
{
    // True as soon as one bit is shared.
    return userType & static_cast<int>(type);
}

void App::ClearUserType(UserType type)
{
    if (IsUserType(type))
        StoreUserType(userType & ~static_cast<int>(type));
}

// An ordinary player is nothing else.
void App::SetUserType(UserType type)
{
    // The mask drops the other flags; if Normal was not set either, it is added below.
    if (type == UserType::Normal)
        StoreUserType(userType & static_cast<int>(UserType::Normal));
    else
        ClearUserType(UserType::Normal);
    if (!IsUserType(type))
        StoreUserType(userType | static_cast<int>(type));
}

void App::AddHighValueUserScore(std::string_view reason)
{
    constexpr std::string_view ScoreKey = "HighValueUserScore";
    static const std::map<std::string_view, int> Scores { { "Purchase", 3 }, { "AddStep", 4 },
        { "BattlePass", 7 }, { "UseBooster", 4 } };

    // Each reason has its own mark and counts once. Purchase gives 3 and BattlePass then makes it
    // 10; a second Purchase adds nothing.
    const std::string countedKey = "AddedHighValueScore" + std::string(reason);
    if (DB::GetInt(countedKey) == 1)
        return;
    DB::SetInt(countedKey, 1);
    const auto score = Scores.find(reason);
    if (score == Scores.end())
        Log::WriteError("Reason for adding high value user score can not be empty!!!");
    else
        DB::SetInt(ScoreKey, DB::GetInt(ScoreKey) + score->second);
}
