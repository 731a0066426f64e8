// What game analytics know of a player.

#include "economy/HeartManager.h"
#include "engine/core/JsonRecords.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/app/AppKeys.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/TimeText.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/local_user/UserKeys.h"
#include "shop/purchases/PurchaseManager.h"

namespace {
// 40000 is 4.0.0.
std::string VersionText(int number)
{
    return fmt::format("{}.{}.{}", number / 10'000, number / 100 % 100, number % 100);
}
}

void ZazazEderidezIduvarive::OnLogin()
{
    const bool isInstall = App::GetInstallState() == App::InstallState::Install;
    const std::string now = TimeText(GlobalVars::TimeNow());
    SetAllProperties();
    UserSet("last_login", now);
    if (isInstall)
        Track("register", Json::object());
    Track("login", { { "last_login_time", now }, { "is_first", isInstall } });
}

void ZazazEderidezIduvarive::SetAllProperties()
{
    const LocalUser& user = LocalUser::Current();
    UserSet("device_id", Device::UniqueId());
    UserSet("client_version", App::Instance()->Version());
    UserSet("player_name", user.nickName);
    if (DB::HasKey(AppKeys::RegDay))
        UserSet("register_time", TimeText(DB::GetLong(AppKeys::RegDay)));
    if (App::FirstVersionNum() > 0)
        UserSet("register_version", VersionText(App::FirstVersionNum()));
    UserSet("total_pay", QuillvanePlugin::purchase.TotalPayByConfigPrice());
    UserSet("curr_level", user.mergeLevel);
    // The energy itself is loaded with the home, after the login.
    UserSet("power",
        HeartManager::LoadedHeart ? HeartManager::HeartCount()
                                  : DB::GetInt(UserKeys::HeartCount, HeartManager::MaxCount));
    UserSet("coins", user.coins);
    UserSet("diamond", user.diamond);
    UserSet("total_room", user.availableRoomIndex + 1);

    // As the save counts them.
    static constexpr std::pair<const char*, const char*> Counters[] { { "series_login",
                                                                          "ContinuousLoginDay" },
        { "total_login", "TotalLoginDay" }, { "total_cost_diamond", "TotalCostDiamond" },
        { "total_get_diamond", "TotalGetDiamond" }, { "total_cost_coins", "TotalCostCoins" },
        { "total_get_coins", "TotalGetCoins" }, { "total_cost_stars", "TotalCostStars" },
        { "total_get_stars", "TotalGetStars" }, { "total_complete_tasks", UserKeys::TotalFinishTask },
        { "total_race_count", UserKeys::TotalRaceJoin }, { "total_complete_race", UserKeys::TotalRaceReward },
        { "bug_flash_sale_times", UserKeys::TotalFlashSales },
        { "get_air_ballen_times", UserKeys::TotalHotAirBalloon },
        { "open_bubble_times", UserKeys::TotalOpenBubbles } };
    for (const auto& [property, key] : Counters)
        UserSet(property, DB::GetInt(key));
}

void ZazazEderidezIduvarive::SetUser_player_name(std::string_view name)
{
    UserSet("player_name", name);
}
void ZazazEderidezIduvarive::SetUser_player_id(std::string_view number)
{
    UserSet("player_id", number);
}
void ZazazEderidezIduvarive::SetUser_player_uid(std::string_view number)
{
    UserSet("player_uid", number);
}
void ZazazEderidezIduvarive::SetUser_curr_level(int level)
{
    UserSet("curr_level", level);
}
void ZazazEderidezIduvarive::SetUser_cur_space(int cells)
{
    UserSet("cur_space", cells);
}
void ZazazEderidezIduvarive::SetUser_cur_storage_space(int cells)
{
    UserSet("cur_storage_space", cells);
}
void ZazazEderidezIduvarive::SetUser_total_room(int rooms)
{
    UserSet("total_room", rooms);
}
void ZazazEderidezIduvarive::SetUser_total_complete_race(int races)
{
    UserSet("total_complete_race", races);
}
void ZazazEderidezIduvarive::SetUser_bug_flash_sale_times(int offers)
{
    UserSet("bug_flash_sale_times", offers);
}
void ZazazEderidezIduvarive::SetUser_ab_user_text(const std::vector<std::string>& groups)
{
    UserSet("ab_user_text", groups);
}
void ZazazEderidezIduvarive::SetUser_ab_event_text(const std::vector<std::string>& groups)
{
    UserSet("ab_event_text", groups);
}
