#pragma once

// The order in which the player meets the rooms.
class RoomOrderManager {
public:
    RoomOrderManager() = delete;

    static void LoadData() { }
    static int GetRoomId(int roomIndex) { return roomIndex + 1; }
};
