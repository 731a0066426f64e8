// What the player has built, and how it is kept.

#include "cloud/CloudLoginManager.h"
#include "economy/MergeBaseSettingData.h"
#include "engine/core/JsonRecords.h"
#include "engine/core/Log.h"
#include "framework/App.h"
#include "framework/DB.h"
#include "framework/GameDebug.h"
#include "home/BuildProgressRewardSetting.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/UserRoomManager.h"
#include "sdk/DebugSwitch.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/LocalUser.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <set>

namespace {
constexpr const char* TAG = "UserRoomManager";
constexpr int FirstStyle = 1;
using UserRoom = UserRoomManager::UserRoom;

// Takes out what the room no longer has and what is there twice. Whether there was anything to mend.
bool RemoveMistakes(UserRoom& record, const RoomData& room)
{
    bool isChanged = false;
    std::set<int> ids;
    std::erase_if(record.furnitures, [&](UserRoomManager::FurnitureInfo& built) {
        const FurnitureData* furniture = room.GetFurniture(built.furnitureId);
        const bool isMistake = !furniture || !ids.insert(built.furnitureId).second;
        if (!isMistake && !furniture->GetStyle(built.currentObjId)) {
            built.currentObjId = FirstStyle;
            isChanged = true;
        }
        isChanged |= isMistake;
        return isMistake;
    });
    return isChanged;
}

struct PieceCount {
    std::size_t built = 0, total = 0;

    PieceCount BeforeLast() const { return { built == 0 ? 0 : built - 1, total }; }
    float Share() const { return built == 0 ? 0 : static_cast<float>(built) / static_cast<float>(total); }
    std::string Words() const { return fmt::format("{}/{}", built, total); }
};
PieceCount CountPieces(const UserRoomManager& rooms, int roomIndex)
{
    const UserRoom* record = rooms.GetUserRoom(roomIndex);
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    return { record ? record->furnitures.size() : 0, room ? room->furnitures.size() : 0 };
}
}

// --- The records ---

const UserRoomManager::FurnitureInfo* UserRoomManager::UserRoom::GetFurniture(int furnitureId) const
{
    const auto found = std::ranges::find(furnitures, furnitureId, &FurnitureInfo::furnitureId);
    return found == furnitures.end() ? nullptr : &*found;
}

bool UserRoomManager::UserRoom::IsFinish() const
{
    const RoomData* room = RoomManager::GetRoomById(roomId);
    return room && std::ranges::all_of(room->furnitures, [this](const FurnitureData& furniture) {
        return GetFurniture(furniture.id) != nullptr;
    });
}

std::string UserRoomManager::SaveKey(int roomIndex)
{
    return fmt::format("UserRoomData{}", roomIndex);
}

void UserRoomManager::LoadUserRoomData()
{
    userRooms.clear();
    canBuildFurnituresId.clear();
    for (int i = 0; i <= LocalUser::Current().availableRoomIndex; ++i)
        Load(i);
    if (App::DevelopMode() && DebugSwitch::Instance && DebugSwitch::Instance->DebugDecoRoom)
        DebugDecoRoom();
}

void UserRoomManager::Load(int roomIndex)
{
    UserRoom& record = userRooms.emplace_back(UserRoom { RoomOrderManager::GetRoomId(roomIndex), {} });
    const std::string key = SaveKey(roomIndex), saved = DB::GetString(key);
    std::string error;
    const bool isReadable = saved.empty() || ParseRecord(saved, record, &error);
    if (!isReadable) {
        Log::Error("What is built in room {} can't be read and is kept aside: {}", roomIndex, error);
        DB::SetString(key + "_Unreadable", saved);
    }
    if (Repair(roomIndex) || !isReadable)
        SaveRoom(roomIndex);
}

// Rooms before the newest one are finished. There, the player keeps as many pieces as he has bought.
bool UserRoomManager::Repair(int roomIndex)
{
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    if (!room) {
        GameDebug::LogError(TAG, "获取房间配置数据出错，请检查房间配置，索引：{}", roomIndex);
        return false;
    }
    UserRoom& record = userRooms[static_cast<std::size_t>(roomIndex)];
    const std::size_t pieceCount = room->furnitures.size(), boughtCount = record.furnitures.size();
    const bool isOtherRoom = std::exchange(record.roomId, room->id) != room->id;
    const bool hadMistakes = RemoveMistakes(record, *room);
    if (roomIndex < LocalUser::Current().availableRoomIndex || boughtCount > pieceCount)
        return AddPieces(record, *room, pieceCount) || hadMistakes || isOtherRoom;
    AddOffers(roomIndex, boughtCount);
    return hadMistakes || isOtherRoom;
}

bool UserRoomManager::AddPieces(UserRoom& record, const RoomData& room, std::size_t targetCount)
{
    const std::size_t count = record.furnitures.size();
    for (const FurnitureData& furniture : room.furnitures)
        if (record.furnitures.size() < targetCount && !record.GetFurniture(furniture.id))
            record.furnitures.push_back({ furniture.id, FirstStyle });
    return record.furnitures.size() != count;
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

void UserRoomManager::SaveRoom(int roomIndex) const
{
    DB::SetString(SaveKey(roomIndex), RecordText(userRooms[static_cast<std::size_t>(roomIndex)]));
    if (auto* account = CloudLoginManager::Instance())
        account->UploadUserData();
}

const UserRoomManager::UserRoom* UserRoomManager::GetUserRoom(int roomIndex) const
{
    if (roomIndex >= 0 && roomIndex < static_cast<int>(userRooms.size()))
        return &userRooms[static_cast<std::size_t>(roomIndex)];
    GameDebug::LogError(TAG, "房间数据出错：{}", roomIndex);
    return nullptr;
}

const UserRoomManager::FurnitureInfo* UserRoomManager::GetFurniture(int roomIndex, int furnitureId) const
{
    const UserRoom* record = GetUserRoom(roomIndex);
    return record ? record->GetFurniture(furnitureId) : nullptr;
}

bool UserRoomManager::IsFinishedRoom(int roomIndex) const
{
    const UserRoom* record = GetUserRoom(roomIndex);
    return record && record->IsFinish();
}

// --- Building ---

bool UserRoomManager::UnlockFurniture(int roomIndex, int furnitureId)
{
    GameDebug::Log(TAG, "Build:Room:{} Furniture:{}", roomIndex, furnitureId);
    if (!GetUserRoom(roomIndex) || GetFurniture(roomIndex, furnitureId))
        return false;
    UserRoom& record = userRooms[static_cast<std::size_t>(roomIndex)];
    record.furnitures.push_back({ furnitureId, FirstStyle });
    SaveRoom(roomIndex);
    if (record.IsFinish())
        LocalUser::Current().LogCompleteRoom(roomIndex);
    QuillvanePlugin::GA.LogEvent("BuildFurniture");
    return true;
}

void UserRoomManager::ChangeFurniture(int roomIndex, int furnitureId, int objId)
{
    if (!GetFurniture(roomIndex, furnitureId))
        return;
    auto& built = userRooms[static_cast<std::size_t>(roomIndex)].furnitures;
    std::ranges::find(built, furnitureId, &FurnitureInfo::furnitureId)->currentObjId = objId;
    SaveRoom(roomIndex);
}

void UserRoomManager::FinishCurrentRoom(int roomIndex)
{
    for (const MergeReward& reward : GetRoomReward(roomIndex))
        reward.Accept("FinishRoom");
    if (roomIndex + 1 != MergeBaseSettingData::Instance->maxRoomCount)
        return;
    LocalUser::Current().SetFinishAllRoom(true);
    LocalUser::Current().CompleteAllRoom();
}

std::vector<MergeReward> UserRoomManager::GetRoomReward(int roomIndex)
{
    const auto& rooms = BuildProgressRewardSetting::Instance->Datas;
    const auto place = static_cast<std::size_t>(roomIndex);
    if (!rooms.empty())
        return rooms[place < rooms.size() ? place : 0].targets.mergeRewards;
    GameDebug::LogError(TAG, "房间奖励配置错误：第{}个房间！", roomIndex);
    return {};
}

// --- How far the room is ---

UserRoomManager::RoomCoinInfo UserRoomManager::GetRoomCoinInfo(int roomIndex) const
{
    RoomCoinInfo stars;
    const RoomData* room = RoomManager::GetRoomByIndex(roomIndex);
    const UserRoom* record = GetUserRoom(roomIndex);
    if (!room || !record)
        return stars;
    for (const FurnitureData& furniture : room->furnitures) {
        const int price = furniture.GetStar(RoomManager::GetRoomLevel(-1), RoomManager::GetRoomTime(-1));
        stars.total += price;
        stars.used += record->GetFurniture(furniture.id) ? price : 0;
    }
    return stars;
}

float UserRoomManager::GetCurrentBuildPercent(int roomIndex) const
{
    const RoomCoinInfo stars = GetRoomCoinInfo(roomIndex);
    return stars.used == 0 ? 0 : static_cast<float>(stars.used) / static_cast<float>(stars.total);
}

float UserRoomManager::GetCurrentBuildCountProgress(int roomIndex) const
{
    return CountPieces(*this, roomIndex).Share();
}

std::string UserRoomManager::GetCurrentBuildProgressStr(int roomIndex) const
{
    return CountPieces(*this, roomIndex).Words();
}

float UserRoomManager::GetLastBuildCountProgress(int roomIndex) const
{
    return CountPieces(*this, roomIndex).BeforeLast().Share();
}

std::string UserRoomManager::GetLastBuildProgressStr(int roomIndex) const
{
    return CountPieces(*this, roomIndex).BeforeLast().Words();
}

std::string UserRoomManager::GetPicture(int roomIndex)
{
    std::map<int, int> pieces; // by style; the list also shows rooms that the player has yet to open
    if (Instance() && roomIndex < std::ssize(Instance()->userRooms))
        for (const FurnitureInfo& piece :
            Instance()->userRooms[static_cast<std::size_t>(roomIndex)].furnitures)
            ++pieces[piece.currentObjId];
    const auto favourite = std::ranges::max_element(pieces, {}, &std::pair<const int, int>::second);
    return fmt::format("m_room{}_{}", RoomOrderManager::GetRoomId(roomIndex),
        favourite == pieces.end() ? 1 : favourite->first);
}
