#pragma once

#include "home/RoomOrderManager.h"

#include <string>
#include <vector>

// The rooms that there are, and what each is made of.
class RoomManager {
public:
    RoomManager() = delete;

    struct Room {
        int id = 0;
    };

    static void LoadRoomSettingData() { }
    static Room GetRoomByIndex(int roomIndex) { return { RoomOrderManager::GetRoomId(roomIndex) }; }
    // -1 is the newest open room. Places after the last one are as that.
    static int GetRoomLevel(int roomIndex);
    static int GetRoomLevelTotalStarCount(int roomLevel);
    static float GetRoomTime(int roomIndex);

    // The bundles of a room, loaded with the home. Those with furniture to begin with have a second one.
    static std::vector<std::string> BundlesOf(int roomId);
    static void PrepareLoadRoom(int roomIndex) { }
    static void PrepareUnLoadRoom(int roomIndex) { }
    static void LoadRoomAtlas(int roomIndex) { }
};
