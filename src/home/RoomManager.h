#pragma once

#include "home/RoomData.h"

// The rooms that there are, and the bundles that hold their art. A room's id names it in the content; its
// index is its place in the player's own order, which RoomOrderManager keeps.
class RoomManager {
public:
    RoomManager() = delete;

    // Throws without a catalogue, or when two rooms have the same id.
    static void LoadRoomSettingData();
    static const std::vector<RoomData>& GetRooms();
    static const RoomData* GetRoomById(int roomId); // null for an unknown one, with a logged line
    static const RoomData* GetRoomByIndex(int roomIndex);

    // --- What a room takes, by the room's index: -1 is the newest open one, places after the last are as
    // that ---
    static int GetRoomLevel(int roomIndex); // from 1
    static float GetRoomTime(int roomIndex); // as many times its level's stars
    static int GetRoomLevelTotalStarCount(int roomLevel);

    // --- Its art: a bundle for the room, and one for what stands there before its pieces are built ---
    static std::vector<std::string> BundlesOf(int roomId);
    static bool IsOnDevice(int roomIndex); // both
    static bool HasInitialFurnitures(int roomIndex); // the second one is still needed
    static void PrepareLoadRoom(int roomIndex);
    static void LoadRoomAtlas(int roomIndex); // once they are loaded
    static void PrepareUnLoadRoom(int roomIndex);
};
