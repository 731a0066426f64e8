#pragma once

#include "sdk/outside/GameAnalytics.h"

#include <string>
#include <string_view>

enum class AdType;

// Game analytics: what happens to a player, and his properties. Some players are followed, the others'
// reports reach nobody.
class ZazazEderidezIduvarive {
public:
    ZazazEderidezIduvarive() = delete;

    static void InitSDK(); // after the settings and the A/B tests
    static void Update(); // every frame: reports the properties that have changed
    static void Forget(); // the game ends
    static void OnLogin(); // all properties, and the events of a start
    static void OnOpenDev(); // this is a developer's device, which is never followed again

    static void Track(const std::string& event, const GameAnalytics::Properties& properties);

    // --- Properties, in Properties.cpp ---
    static void SetUser_player_name(std::string_view name);
    static void SetUser_player_id(std::string_view number); // of the cloud account
    static void SetUser_player_uid(std::string_view number);
    static void SetUser_curr_level(int level);
    static void SetUser_cur_space(int cells);
    static void SetUser_cur_storage_space(int cells);
    static void SetUser_total_room(int rooms);
    static void SetUser_total_complete_race(int races);
    static void SetUser_bug_flash_sale_times(int offers);
    // Groups of A/B tests, of players and of events.
    static void SetUser_ab_user_text(const std::vector<std::string>& groups);
    static void SetUser_ab_event_text(const std::vector<std::string>& groups);

    // --- Events, in Events.cpp ---
    static void Track_logout(int seconds);
    static void Track_LevelUp(int level);
    static void Track_decor_room(int stars);
    static void Track_Unlock_room(int number); // from 1
    static void Track_Unlock_space(int cells, const std::string& cell);
    static void Track_Unlock_storage_space(int cells, const std::string& cell);
    static void Track_Unlock_chain(const std::string& group);
    static void Track_Unlock_container(int group, int level);
    static void Track_Unlock_book(int mergeId);
    // An item chain retires; `state` is the step, `type` how it began.
    static void Track_disuse_tree(int groupId, std::string_view state, std::string_view type);
    static void Track_bp_progress(std::string_view type, int level); // of the battle pass

    // Once for each save.
    static void Track_first_enter_map();
    static void Track_first_build();
    static void Track_first_click_enter();
    static void Track_first_click_deco();
    static void Track_first_merge(); // the first four

    // `direction` is "Add" or "Use", `after` what the player then has. Sums are reported now and then.
    static void Track_resource_change(
        std::string_view type, std::string_view source, std::string_view direction, int amount, int after);

private:
    static bool IsFollowed();
    static bool HasOpenDev();
    static bool CheckSampling();
    static GameAnalytics::Properties GetDynamicSuperProperties();

    static void UserSet(const std::string& name, const GameAnalytics::Properties& value);
    static void SetAllProperties();
    static void TrackOnce(const std::string& event);
    static void TrackResourceSums();
};
