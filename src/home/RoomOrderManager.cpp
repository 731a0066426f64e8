#include "home/RoomOrderManager.h"

#include "economy/MergeBaseSettingData.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "home/RoomManager.h"
#include "home/RoomProjectSettingData.h"
#include "home/UserRoomManager.h"
#include "shell/local_user/UserKeys.h"

#include <algorithm>
#include <functional>

namespace {
constexpr const char* SaveKey = "UserLocalRoomOrder";
constexpr const char* SettingTag = "RoomProjectSettingData";

// The rooms that a save has, as far as they tell which they are.
std::vector<int> OpenRooms()
{
    std::vector<int> ids;
    UserRoomManager::UserRoom room;
    while (ParseRecord(DB::GetString(UserRoomManager::SaveKey(static_cast<int>(ids.size()))), room)
        && room.roomId > 0)
        ids.push_back(room.roomId);
    return ids;
}

void RemoveDuplicates(std::vector<int>& ids)
{
    std::vector<int> unique;
    for (const int id : ids)
        if (!std::ranges::count(unique, id))
            unique.push_back(id);
    ids = std::move(unique);
}

// Those that a player may still get, the next one last.
std::vector<int> RoomsBesides(const std::vector<int>& ids)
{
    std::vector<RoomData> rooms;
    std::ranges::copy_if(RoomManager::GetRooms(), std::back_inserter(rooms),
        [&ids](const RoomData& room) { return room.roomScore > 0 && !std::ranges::count(ids, room.id); });
    std::ranges::stable_sort(rooms, std::greater {}, &RoomData::roomScore);
    std::vector<int> others;
    std::ranges::transform(std::views::reverse(rooms), std::back_inserter(others), &RoomData::id);
    return others;
}

bool IsUnknown(int id)
{
    return !std::ranges::count(RoomManager::GetRooms(), id, &RoomData::id);
}
}

void RoomOrderManager::LoadData()
{
    const std::string saved = DB::GetString(SaveKey);
    localRoomOrder = {};
    if (std::string error; !saved.empty() && !ParseRecord(saved, localRoomOrder, &error))
        Log::Error("The saved order of rooms can't be read and is made anew: {}", error);
    if (localRoomOrder.orders.empty()) {
        const auto* variant = RoomProjectSettingData::Instance->GetRoomTestItem();
        const std::vector<int>& usual
            = variant ? variant->roomIndex : RoomProjectSettingData::Instance->roomIndexA;
        localRoomOrder.orders = OpenRooms(); // or their furniture would belong to others
        localRoomOrder.orders.insert(localRoomOrder.orders.end(), usual.begin(), usual.end());
    }
    CheckLocalRoomCount();
    unknownPlaces.clear();
    for (std::size_t i = 0; i < localRoomOrder.orders.size(); ++i)
        if (IsUnknown(localRoomOrder.orders[i]))
            unknownPlaces.push_back(static_cast<int>(i));
    if (const std::string now = RecordText(localRoomOrder); now != saved)
        DB::SetString(SaveKey, now);
}

void RoomOrderManager::CheckLocalRoomCount()
{
    std::vector<int>& ids = localRoomOrder.orders;
    RemoveDuplicates(ids);
    std::erase_if(ids, [](int id) { return id < 1; }); // of old saves
    // Those that the player hasn't opened yet can wait until the game knows them again.
    const auto opened
        = std::clamp<std::ptrdiff_t>(DB::GetInt(UserKeys::AvailableRoomIndex) + 1, 0, std::ssize(ids));
    std::stable_partition(ids.begin() + opened, ids.end(), std::not_fn(IsUnknown));

    const int known = static_cast<int>(ids.size() - std::ranges::count_if(ids, IsUnknown));
    const int missing = MergeBaseSettingData::Instance->maxRoomCount - known;
    if (missing <= 0)
        return;
    GameDebug::Log("RoomOrderManager", "当前共{}个房间，补充{}个房间", ids.size(), missing);
    const std::vector<int> others = RoomsBesides(ids);
    const auto count = std::min(static_cast<std::size_t>(missing), others.size());
    ids.insert(ids.end(), others.rbegin(), others.rbegin() + static_cast<std::ptrdiff_t>(count));
    if (count < static_cast<std::size_t>(missing))
        GameDebug::LogError("RoomOrderManager", "配置不足以填充房间列表.");
}

int RoomOrderManager::GetRoomId(int roomIndex)
{
    const std::vector<int>& ids = localRoomOrder.orders;
    const int known = static_cast<int>(ids.size() - unknownPlaces.size());
    if (roomIndex >= 0 && roomIndex < std::min(MergeBaseSettingData::Instance->maxRoomCount, known))
        return ids[static_cast<std::size_t>(PlaceInSave(roomIndex))];
    GameDebug::LogError(
        SettingTag, "房间索引越界，请检查房间开启顺序配置和最大房间数配置，房间索引：{}", roomIndex);
    return known == 0 ? 0 : ids[static_cast<std::size_t>(PlaceInSave(0))];
}

int RoomOrderManager::GetRoomIndex(int roomId)
{
    const std::vector<int>& ids = localRoomOrder.orders;
    const auto found = std::ranges::find(ids, roomId);
    if (found != ids.end() && !IsUnknown(roomId))
        return IndexOfPlace(static_cast<int>(found - ids.begin()));
    GameDebug::LogError(SettingTag, "房间不在索引中：{}", roomId);
    return -1;
}

int RoomOrderManager::PlaceInSave(int roomIndex)
{
    int place = roomIndex;
    for (const int unknown : unknownPlaces)
        place += unknown <= place;
    return place;
}

int RoomOrderManager::IndexOfPlace(int place)
{
    return place - static_cast<int>(std::ranges::upper_bound(unknownPlaces, place) - unknownPlaces.begin());
}
