#include "home/RoomManager.h"

#include "engine/core/JsonRecords.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "home/RoomOrderManager.h"
#include "home/RoomProjectSettingData.h"
#include "home/UserRoomManager.h"
#include "merging/GameDataText.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"

#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace {
std::vector<RoomData> rooms;

// The last entry also holds for all places after it; without any it is 1.
template <class T> T EntryAt(const std::vector<T>& list, int place)
{
    return list.empty() ? 1 : list[std::min(static_cast<std::size_t>(place), list.size() - 1)];
}

int OrNewest(int roomIndex)
{
    return roomIndex == -1 ? LocalUser::Current().availableRoomIndex : roomIndex;
}

std::string BundleOf(int roomId)
{
    return fmt::format("room/room{}", roomId);
}
std::string InitialBundleOf(int roomId)
{
    return BundleOf(roomId) + "_initial";
}
}

void RoomManager::LoadRoomSettingData()
{
    std::vector<RoomData> loaded = RecordFrom<RoomSetting>(GameDataText("RoomSetting")).rooms;
    std::set<int> ids;
    for (const RoomData& room : loaded)
        if (!ids.insert(room.id).second)
            throw std::runtime_error(fmt::format("Two rooms have the id {}", room.id));
    rooms = std::move(loaded);
}

const std::vector<RoomData>& RoomManager::GetRooms()
{
    return rooms;
}

const RoomData* RoomManager::GetRoomById(int roomId)
{
    const auto found = std::ranges::find(rooms, roomId, &RoomData::id);
    if (found != rooms.end())
        return &*found;
    GameDebug::LogError("RoomManager", "获取房间数据失败，ID：{}", roomId);
    return nullptr;
}

const RoomData* RoomManager::GetRoomByIndex(int roomIndex)
{
    return GetRoomById(RoomOrderManager::GetRoomId(roomIndex));
}

// --- What a room takes ---

int RoomManager::GetRoomLevel(int roomIndex)
{
    return EntryAt(RoomProjectSettingData::Instance->RoomLevelArray, OrNewest(roomIndex));
}

float RoomManager::GetRoomTime(int roomIndex)
{
    return EntryAt(RoomProjectSettingData::Instance->RoomTimeArray, OrNewest(roomIndex));
}

int RoomManager::GetRoomLevelTotalStarCount(int roomLevel)
{
    return EntryAt(RoomProjectSettingData::Instance->RoomLevelStar, roomLevel - 1);
}

// --- Its art ---

std::vector<std::string> RoomManager::BundlesOf(int roomId)
{
    return { BundleOf(roomId), InitialBundleOf(roomId) };
}

bool RoomManager::IsOnDevice(int roomIndex)
{
    return std::ranges::all_of(
        BundlesOf(RoomOrderManager::GetRoomId(roomIndex)), GameBundleManager::ExistInLocal);
}

bool RoomManager::HasInitialFurnitures(int roomIndex)
{
    const RoomData* room = GetRoomByIndex(roomIndex);
    if (!room) {
        GameDebug::LogError("ChapterManager", "Null room data! {}", roomIndex);
        return true;
    }
    return std::ranges::any_of(room->furnitures, [roomIndex](const FurnitureData& furniture) {
        return furniture.baseObj && !UserRoomManager::Instance()->GetFurniture(roomIndex, furniture.id);
    });
}

void RoomManager::PrepareLoadRoom(int roomIndex)
{
    MapState& state = *App::Instance()->GetState<MapState>();
    const int roomId = RoomOrderManager::GetRoomId(roomIndex);
    state.SubscribeBundle(BundleOf(roomId), false);
    if (HasInitialFurnitures(roomIndex))
        state.SubscribeBundle(InitialBundleOf(roomId), false);
}

void RoomManager::LoadRoomAtlas(int roomIndex)
{
    const int roomId = RoomOrderManager::GetRoomId(roomIndex);
    for (const char* part : { "", "_ui" })
        GameBundleManager::LoadBundleSpriteAtlas(
            BundleOf(roomId), fmt::format("room{}_atlas{}", roomId, part));
    if (HasInitialFurnitures(roomIndex))
        GameBundleManager::LoadBundleSpriteAtlas(
            InitialBundleOf(roomId), fmt::format("room{}_atlas_initial", roomId));
}

void RoomManager::PrepareUnLoadRoom(int roomIndex)
{
    MapState& state = *App::Instance()->GetState<MapState>();
    for (const std::string& bundle : BundlesOf(RoomOrderManager::GetRoomId(roomIndex)))
        state.UnLoadSubscribeBundle(bundle, true);
}
