#pragma once

#include <string>
#include <string_view>

// Game analytics: what happens to a player, and his properties. Nothing is sent at present.
class ZazazEderidezIduvarive {
public:
    ZazazEderidezIduvarive() = delete;

    static void InitSDK() { }
    static void Update() { }
    static void OnLogin() { }

    static void SetUser_player_name(std::string_view name) { }
    static void SetUser_curr_level(int level) { }
    static void SetUser_cur_space(int cells) { }
    static void SetUser_cur_storage_space(int cells) { }

    static void Track_first_click_enter() { }
    static void Track_first_enter_map() { }
    static void Track_first_merge() { }
    static void Track_LevelUp(int level) { }
    static void Track_logout(int seconds) { }
    // `direction` is "Add" or "Use", `after` what the player then has.
    static void Track_resource_change(
        std::string_view type, std::string_view source, std::string_view direction, int amount, int after)
    {
    }
    // An item chain retires; `state` is the step, `type` how it began.
    static void Track_disuse_tree(int groupId, std::string_view state, std::string_view type) { }
    static void Track_Unlock_space(int cells, const std::string& cell) { }
    static void Track_Unlock_storage_space(int cells, const std::string& cell) { }

    static void SetUser_total_room(int rooms) { }
    static void SetUser_total_complete_race(int races) { }
    static void SetUser_bug_flash_sale_times(int offers) { }
    static void SetUser_player_id(std::string_view number) { } // of the cloud account
    static void SetUser_player_uid(std::string_view number) { }
    static void OnOpenDev() { } // this is a developer's device
    static void Track_bp_progress(std::string_view type, int level) { }
    static void Track_first_click_deco() { }
    static void Track_first_build() { }
    static void Track_decor_room(int stars) { }
    static void Track_Unlock_room(int number) { } // from 1
};
