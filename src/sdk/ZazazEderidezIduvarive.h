#pragma once

#include <string>

// Game analytics: what happens to a player, and his properties.
class ZazazEderidezIduvarive {
public:
    ZazazEderidezIduvarive() = delete;

    static void SetUser_cur_space(int cells) { }
    static void SetUser_cur_storage_space(int cells) { }
    static void Track_first_merge() { }
    static void Track_Unlock_space(int cells, const std::string& cell) { }
    static void Track_Unlock_storage_space(int cells, const std::string& cell) { }
};
