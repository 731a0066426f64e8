// Which furniture the player may build next, and what it costs.

#include "economy/StarTaxManager.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {
constexpr std::size_t MostOffers = 4;
constexpr int FirstGroup = 1, LastGroup = 10;

bool ComesBefore(const FurnitureData& a, const FurnitureData& b)
{
    return a.unlockOrder < b.unlockOrder;
}

std::vector<const FurnitureData*> PiecesToBuild(const RoomData& room, const UserRoomManager::UserRoom& record)
{
    std::vector<const FurnitureData*> pieces;
    int priority = std::numeric_limits<int>::max();
    for (const FurnitureData& furniture : room.furnitures) {
        if (furniture.unlockPriority > priority || record.GetFurniture(furniture.id))
            continue;
        if (furniture.unlockPriority < priority)
            pieces.clear();
        priority = furniture.unlockPriority;
        pieces.push_back(&furniture);
    }
    return pieces;
}

// The next pieces of each group.
std::vector<int> NextPieces(const RoomData& room, const UserRoomManager::UserRoom& record)
{
    std::map<int, std::vector<const FurnitureData*>> groups;
    for (const FurnitureData* furniture : PiecesToBuild(room, record)) {
        auto& group = groups[furniture->unlockGroup];
        if (!group.empty() && ComesBefore(*furniture, *group[0]))
            group.clear();
        if (group.empty() || !ComesBefore(*group[0], *furniture))
            group.push_back(furniture);
    }
    std::vector<int> ids;
    for (const auto& [number, group] : groups)
        if (number >= FirstGroup && number <= LastGroup)
            for (const FurnitureData* furniture : group)
                ids.push_back(furniture->id);
    return ids;
}
}

int UserRoomManager::GetPrice(const FurnitureData& furniture)
{
    const int stars = furniture.GetStar(RoomManager::GetRoomLevel(-1), RoomManager::GetRoomTime(-1));
    return static_cast<int>(std::ceil(static_cast<float>(stars) / StarTaxManager::GetTaxPercent()));
}

// What was on offer stays until it is built.
std::vector<int> UserRoomManager::GetCanBuildFurnituresId(int roomIndex)
{
    std::vector<int>& offers = canBuildFurnituresId;
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    const UserRoom* record = GetUserRoom(roomIndex);
    if (!room || !record)
        return {};
    std::erase_if(offers, [&](int id) { return record->GetFurniture(id) || !room->GetFurniture(id); });
    for (const int id : NextPieces(*room, *record))
        if (offers.size() < MostOffers && !std::ranges::count(offers, id))
            offers.push_back(id);
    return offers;
}

int UserRoomManager::GetCanBuildCount(int roomIndex)
{
    int stars = LocalUser::Current().star, count = 0;
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    for (const int id : GetCanBuildFurnituresId(roomIndex)) {
        const int price = GetPrice(*room->GetFurniture(id));
        if (stars < price)
            continue;
        stars -= price;
        ++count;
        if (stars < 1)
            break;
    }
    return count;
}
