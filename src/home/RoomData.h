#pragma once

#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "home/RoomAdaptation.h"

#include <array>
#include <string>
#include <vector>

// How one object of a room is shown.
struct ViewData {
    std::string resName; // its template; blank: nothing is shown
    Vec3 pos; // in its layer: in design pixels from the middle of the room
    Vec3 scale { 1, 1, 1 };
    bool useCustomDepth = false; // lies among what moves in the room, not in the piece's layer
    std::string IdleAnimName, growAnimName; // not read
    JSON_FIELDS(ViewData, resName, pos, scale, useCustomDepth, IdleAnimName, growAnimName)
};

// A piece of furniture. Wall and floor are pieces, too.
struct FurnitureData {
    struct Item {
        int id = 0; // counts from 1; the first one is what a new piece looks like
        ViewData view;
        JSON_FIELDS(Item, id, view)
    };

    std::array<int, 7> goldLevel {}; // stars, by the level of the room that is being furnished
    std::string buildAnim; // not read
    std::string iconResName; // the picture on its button
    Vec3 particleShapeScale, particleOffset; // not read
    bool baseObj = false; // something stands in its place until it is built
    bool keepBaseBeforeAgile = false; // and stays until the new piece has grown over it
    ViewData baseView;
    int id = 0; // 1 to 30, within its room
    std::string nickName; // key of its name
    // What is on offer first: the lowest priority, then one after the other within each group from 1 to 10.
    int unlockPriority = 0, unlockGroup = 0, unlockOrder = 0;
    int depth = 0; // its layer, 1 to 30 from back to front
    Vec3 buildPos; // where its button stands; all 0: where the piece is before it is built
    std::vector<Item> iconDatas; // its styles
    JSON_FIELDS(FurnitureData, goldLevel, buildAnim, iconResName, particleShapeScale, particleOffset, baseObj,
        keepBaseBeforeAgile, baseView, id, nickName, unlockPriority, unlockGroup, unlockOrder, depth,
        buildPos, iconDatas)

    const Item* GetStyle(int styleId) const; // null when it has none of that id
    // Stars that it costs without tax. Level and factor are those of the newest open room; in the first room,
    // the prices may be listed piece by piece.
    int GetStar(int roomLevel, float roomTime) const;
};

struct RoomData {
    int roomScore = 0; // new rooms come in the order of their scores, the highest first; 0: never
    RoomAdaptation adaptation;
    bool useCircleParticle = false; // round lights behind the buttons of pieces that can be bought
    std::string roomName; // key of its name
    int id = 0; // from 1
    std::string music;
    ViewData room_bg;
    std::vector<ViewData> room_effect; // what moves in the room
    std::vector<FurnitureData> furnitures;
    JSON_FIELDS(RoomData, roomScore, adaptation, useCircleParticle, roomName, id, music, room_bg, room_effect,
        furnitures)

    const FurnitureData* GetFurniture(int furnitureId) const; // null when it has none of that id
};

// All rooms that there are, as the content has them.
struct RoomSetting {
    std::vector<RoomData> rooms;
    JSON_FIELDS(RoomSetting, rooms)
};
