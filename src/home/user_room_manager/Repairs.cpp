// What is built is made to fit the catalogue of rooms. What the catalogue lacks is kept, as a phone may have
// older content for a while: once it is there again, it comes back.

#include "framework/GameDebug.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <set>

namespace {
using UserRoom = UserRoomManager::UserRoom;
using FurnitureInfo = UserRoomManager::FurnitureInfo;

bool Has(const RoomData& room, const FurnitureInfo& built)
{
    const FurnitureData* furniture = room.GetFurniture(built.furnitureId);
    return furniture && furniture->GetStyle(built.currentObjId);
}

void Remove(std::vector<FurnitureInfo>& furnitures, int id)
{
    std::erase_if(furnitures, [id](const FurnitureInfo& built) { return built.furnitureId == id; });
}

// Whether there was anything.
bool TakeBack(UserRoom& record, const RoomData& room)
{
    auto& [originals, standIns] = record.kept;
    return std::erase_if(originals, [&](const FurnitureInfo& original) {
        if (!Has(room, original))
            return false;
        if (!record.GetFurniture(original.furnitureId) && !standIns.empty()) {
            Remove(record.furnitures, standIns.back());
            standIns.pop_back();
        }
        Remove(record.furnitures, original.furnitureId);
        record.furnitures.push_back(original);
        return true;
    }) > 0;
}

// Takes out what the room lacks and what is there twice. Whether there was anything to mend.
bool RemoveMistakes(UserRoom& record, const RoomData& room)
{
    bool isChanged = false;
    std::set<int> ids;
    std::erase_if(record.furnitures, [&](FurnitureInfo& built) {
        const bool isTwice = !ids.insert(built.furnitureId).second;
        if (!isTwice && Has(room, built))
            return false;
        isChanged = true;
        const bool isGone = isTwice || !room.GetFurniture(built.furnitureId);
        const bool wasStandIn = isGone && std::erase(record.kept.standIns, built.furnitureId) > 0;
        if (!isTwice && !wasStandIn)
            record.kept.originals.push_back(built);
        built.currentObjId = UserRoomManager::FirstStyle;
        return isGone;
    });
    return isChanged;
}

// Of the pieces from there on, as many as the room lacks.
void MarkStandIns(UserRoom& record, const RoomData& room, std::size_t first)
{
    auto& [originals, standIns] = record.kept;
    const auto lacking = static_cast<std::size_t>(std::ranges::count_if(originals,
        [&room](const FurnitureInfo& original) { return !room.GetFurniture(original.furnitureId); }));
    for (std::size_t i = first; i < record.furnitures.size() && standIns.size() < lacking; ++i)
        standIns.push_back(record.furnitures[i].furnitureId);
}
}

// Rooms before the newest one are finished. There, the player keeps as many pieces as he has bought.
bool UserRoomManager::Repair(int roomIndex)
{
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    if (!room) {
        GameDebug::LogError("UserRoomManager", "获取房间配置数据出错，请检查房间配置，索引：{}", roomIndex);
        return false;
    }
    UserRoom& record = userRooms[static_cast<std::size_t>(roomIndex)];
    const bool isOtherRoom = std::exchange(record.roomId, room->id) != room->id;
    const bool isNewest = roomIndex == LocalUser::Current().availableRoomIndex;
    if (!isNewest)
        record.kept.standIns.clear();
    const bool isBack = TakeBack(record, *room);
    const std::size_t pieceCount = room->furnitures.size(), boughtCount = record.furnitures.size();
    const bool hadMistakes = RemoveMistakes(record, *room);
    const std::size_t ownCount = record.furnitures.size();
    if (!isNewest || boughtCount > pieceCount)
        AddPieces(record, *room, pieceCount);
    else
        AddOffers(roomIndex, boughtCount);
    if (isNewest)
        MarkStandIns(record, *room, ownCount);
    return isBack || hadMistakes || isOtherRoom || record.furnitures.size() != ownCount;
}

void UserRoomManager::AddPieces(UserRoom& record, const RoomData& room, std::size_t targetCount)
{
    for (const FurnitureData& furniture : room.furnitures)
        if (record.furnitures.size() < targetCount && !record.GetFurniture(furniture.id))
            record.furnitures.push_back({ furniture.id, FirstStyle });
}

void UserRoomManager::AddOffers(int roomIndex, std::size_t targetCount)
{
    std::vector<FurnitureInfo>& built = userRooms[static_cast<std::size_t>(roomIndex)].furnitures;
    while (built.size() < targetCount) {
        const std::vector<int> offers = GetCanBuildFurnituresId(roomIndex);
        if (offers.empty())
            return;
        for (const int id : offers)
            if (built.size() < targetCount)
                built.push_back({ id, FirstStyle });
    }
}
