#pragma once

#include "framework/QVSetting.h"

#include <vector>

// The rooms as the player meets them: their order, and how many stars each takes.
struct RoomProjectSettingData : QVSetting {
    static inline LoadedSetting<RoomProjectSettingData> Instance;
    static void Load();

    // A variant for a test with some of the players.
    struct RoomTestItem {
        std::vector<int> roomIndex; // its first rooms, by their ids
        int firstFtueFurnitureId = 0; // the pieces that the tutorial points at
        int secondFtueFurnitureId = 0;
        std::vector<int> ftueStarConfig; // stars for each piece of the first room
        JSON_FIELDS(RoomTestItem, roomIndex, firstFtueFurnitureId, secondFtueFurnitureId, ftueStarConfig)
    };

    // By the room's place in the order; the last entry holds for the rest.
    std::vector<int> RoomLevelArray; // the room's level, from 1
    std::vector<int> RoomLevelStar; // by room level: stars for the whole room
    std::vector<float> RoomTimeArray; // the room takes so many times its level's stars

    std::vector<int> roomIndexA; // the first rooms, by their ids
    std::vector<RoomTestItem> roomTestItem;

    const RoomTestItem* GetRoomTestItem() const; // the player's variant; null when there is no test
    // Its bundles come with the game.
    bool IsInPackageRoom(int roomId) const;

    JSON_FIELDS_DERIVED(RoomProjectSettingData, QVSetting, RoomLevelArray, RoomLevelStar, RoomTimeArray,
        roomIndexA, roomTestItem)
};
