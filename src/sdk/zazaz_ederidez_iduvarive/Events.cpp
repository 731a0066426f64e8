// What game analytics hear of a player's day.

#include "engine/core/JsonRecords.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "sdk/TAAccumulate.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/ModuleSwitch.h"

namespace {
constexpr const char* SumsName = "resource_change";
constexpr const char* BalancesName = "resource_change_after";
constexpr int ReportedMerges = 4;
}

void ZazazEderidezIduvarive::Track_logout(int seconds)
{
    Track("logout", { { "#duration", seconds } });
}
void ZazazEderidezIduvarive::Track_LevelUp(int level)
{
    Track("LevelUp", { { "level_after", level } });
}
void ZazazEderidezIduvarive::Track_decor_room(int stars)
{
    Track("decor_room", { { "use_stars_num", stars } });
}
void ZazazEderidezIduvarive::Track_Unlock_room(int number)
{
    Track("Unlock_room", { { "room_num", number } });
}
void ZazazEderidezIduvarive::Track_Unlock_space(int cells, const std::string& cell)
{
    Track("Unlock_space", { { "space_num_after", cells }, { "space_id", cell } });
}
void ZazazEderidezIduvarive::Track_Unlock_storage_space(int cells, const std::string& cell)
{
    Track("Unlock_storage_space", { { "storage_space_num", cells }, { "storage_space_id", cell } });
}
void ZazazEderidezIduvarive::Track_Unlock_chain(const std::string& group)
{
    Track("Unlock_chain", { { "chain_id", group } });
}
void ZazazEderidezIduvarive::Track_Unlock_container(int group, int level)
{
    Track("Unlock_container", { { "container_id", group }, { "container_level", level } });
}
void ZazazEderidezIduvarive::Track_Unlock_book(int mergeId)
{
    Track("Unlock_book", { { "item_id", mergeId } });
}
void ZazazEderidezIduvarive::Track_disuse_tree(int groupId, std::string_view state, std::string_view type)
{
    Track("disuse_tree", { { "groupId", groupId }, { "state", state }, { "type", type } });
}
void ZazazEderidezIduvarive::Track_bp_progress(std::string_view type, int level)
{
    Track("bp_progress", { { "bp_progress_type", type }, { "progress_num", level } });
}

// --- The first time ---

void ZazazEderidezIduvarive::TrackOnce(const std::string& event)
{
    const std::string key = "Track_" + event;
    if (DB::HasKey(key))
        return;
    DB::SetInt(key, 1);
    Track(event, Json::object());
}
void ZazazEderidezIduvarive::Track_first_enter_map()
{
    TrackOnce("first_enter_map");
}
void ZazazEderidezIduvarive::Track_first_build()
{
    TrackOnce("first_build");
}
void ZazazEderidezIduvarive::Track_first_click_enter()
{
    TrackOnce("first_click_enter");
}
void ZazazEderidezIduvarive::Track_first_click_deco()
{
    TrackOnce("first_click_deco");
}

void ZazazEderidezIduvarive::Track_first_merge()
{
    constexpr std::string_view Key = "Track_first_merge";
    const int times = DB::GetInt(Key) + 1;
    if (times > ReportedMerges)
        return;
    DB::SetInt(Key, times);
    Track("first_merge", { { "times", times } });
}

// --- Resources ---

void ZazazEderidezIduvarive::Track_resource_change(
    std::string_view type, std::string_view source, std::string_view direction, int amount, int after)
{
    if (!ModuleSwitch::Instance || !ModuleSwitch::Instance->ThinkingAnalyticsOptimize.IsActive())
        return;
    const std::string key = fmt::format("{}&{}&{}", type, source, direction);
    TAAccumulate::Load(BalancesName).SetCount(key, after);
    TAAccumulate sums = TAAccumulate::Load(SumsName);
    sums.AddCount(key, amount);
    if (sums.IsNeedToCommit())
        TrackResourceSums();
}

void ZazazEderidezIduvarive::TrackResourceSums()
{
    TAAccumulate sums = TAAccumulate::Load(SumsName);
    const TAAccumulate balances = TAAccumulate::Load(BalancesName);
    for (const auto& [key, sum] : sums.GetAllData()) {
        const std::size_t first = key.find('&'), last = key.rfind('&'); // the source may have some, too
        const int* after = balances.Find(key);
        if (!after)
            GameDebug::LogError("Track_resource_change", "数据异常");
        Track("resource_change",
            { { "resource_type", key.substr(0, first) },
                { "change_reason", key.substr(first + 1, last - first - 1) },
                { "change_type", key.substr(last + 1) }, { "change_num", sum },
                { "change_after", after ? *after : 0 } });
    }
    sums.Commit();
}
