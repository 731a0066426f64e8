#pragma once

#include "engine/core/Json.h"

#include <vector>

// The order in which the player meets the rooms. It is part of his save: rooms keep their places, and new
// ones join at the end.
//
// A phone may have older content for a while. Rooms that it lacks are skipped by all room indexes, but keep their
// places in the save.
class RoomOrderManager {
public:
    RoomOrderManager() = delete;

    // After the catalogue of rooms, and again when the save has come from the cloud.
    static void LoadData();
    static int GetRoomId(int roomIndex); // that of the first room for places that there are not
    static int GetRoomIndex(int roomId); // -1 for a room that is not in the order

    static int PlaceInSave(int roomIndex);
    static int IndexOfPlace(int place); // that of the last room before it when the game lacks the one there

private:
    struct RoomOrder {
        std::vector<int> orders; // ids
        JSON_FIELDS(RoomOrder, orders)
    };
    static void CheckLocalRoomCount();

    static inline RoomOrder localRoomOrder;
    static inline std::vector<int> unknownPlaces; // of rooms that the game lacks, in their order
};
