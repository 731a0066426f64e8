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

namespace {
constexpr const char* TAG = "UserRoomManager";
constexpr const char* Kept = "_Kept";
using UserRoom = UserRoomManager::UserRoom;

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

std::string UserRoomManager::SaveKey(int place)
{
    return fmt::format("UserRoomData{}", place);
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
    const std::string key = SaveKey(RoomOrderManager::PlaceInSave(roomIndex)), saved = DB::GetString(key);
    std::string error;
    const bool isReadable = saved.empty() || ParseRecord(saved, record, &error);
    if (!isReadable) {
        Log::Error("What is built in room {} can't be read and is kept aside: {}", roomIndex, error);
        DB::SetString(key + "_Unreadable", saved);
    }
    ParseRecord(DB::GetString(key + Kept), record.kept);
    if (Repair(roomIndex) || !isReadable)
        SaveRoom(roomIndex);
}

void UserRoomManager::SaveRoom(int roomIndex) const
{
    if (DB::IsWriteLocked()) // what is kept would be gone, and the room not stored
        return;
    const UserRoom& record = userRooms[static_cast<std::size_t>(roomIndex)];
    const std::string key = SaveKey(RoomOrderManager::PlaceInSave(roomIndex));
    DB::SetString(key, RecordText(record));
    if (record.kept.originals.empty())
        DB::DeleteKey(key + Kept);
    else
        DB::SetString(key + Kept, RecordText(record.kept));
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
    const bool isFinished = record.IsFinish();
    if (isFinished)
        record.kept.standIns.clear(); // it stays finished
    SaveRoom(roomIndex);
    if (isFinished)
        LocalUser::Current().LogCompleteRoom(roomIndex);
    QuillvanePlugin::GA.LogEvent("BuildFurniture");
    return true;
}

void UserRoomManager::ChangeFurniture(int roomIndex, int furnitureId, int objId)
{
    if (!GetFurniture(roomIndex, furnitureId))
        return;
    UserRoom& record = userRooms[static_cast<std::size_t>(roomIndex)];
    std::ranges::find(record.furnitures, furnitureId, &FurnitureInfo::furnitureId)->currentObjId = objId;
    std::erase_if(record.kept.originals,
        [&](const FurnitureInfo& original) { return original.furnitureId == furnitureId; });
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
