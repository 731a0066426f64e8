// The way from one room to the next.

#include "common_ui/UIGameTips.h"
#include "economy/MergeBaseSettingData.h"
#include "framework/App.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "home/RoomManager.h"
#include "home/RoomOrderManager.h"
#include "home/RoomProjectSettingData.h"
#include "home/UserRoomManager.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"

#include <algorithm>

namespace {
LocalUser& User()
{
    return LocalUser::Current();
}

bool IsLastRoom(int roomIndex)
{
    return roomIndex >= MergeBaseSettingData::Instance->maxRoomCount - 1;
}

// One whose art came with the game.
int FirstPackedRoom()
{
    for (int i = 0; i <= User().availableRoomIndex; ++i)
        if (RoomProjectSettingData::Instance->IsInPackageRoom(RoomOrderManager::GetRoomId(i)))
            return i;
    return 0;
}

void SeeRoom(int roomIndex)
{
    User().SetCurrentViewRoomIndex(roomIndex);
    App::Instance()->ReloadState(std::make_unique<MapState>(roomIndex));
}
}

// With new rooms in a later version, the player has no longer finished all.
bool UserRoomManager::CheckNewRoomUnlock()
{
    const int newest = User().availableRoomIndex;
    const bool isFinished = IsFinishedRoom(newest), hasFinishedAll = isFinished && IsLastRoom(newest);
    if (User().FinishAllRoom() != hasFinishedAll)
        User().SetFinishAllRoom(hasFinishedAll);
    if (!isFinished || hasFinishedAll)
        return false;
    const bool hasNext
        = RoomOrderManager::GetRoomIndex(RoomOrderManager::GetRoomId(newest + 1)) == newest + 1;
    if (!hasNext)
        GameDebug::LogError("UserRoomManager", "房间数据配置出错,Index:{}", newest + 1);
    return hasNext;
}

void UserRoomManager::UnlockNewRoom()
{
    if (!CheckNewRoomUnlock())
        return;
    const int roomIndex = User().availableRoomIndex + 1;
    User().SetAvailableRoomIndex(roomIndex);
    userRooms.push_back({ RoomOrderManager::GetRoomId(roomIndex), {} });
    SaveRoom(roomIndex);
    ZazazEderidezIduvarive::SetUser_total_room(roomIndex + 1);
    ZazazEderidezIduvarive::Track_Unlock_room(roomIndex + 1);
}

void UserRoomManager::OnRoomChange(int roomIndex)
{
    canBuildFurnituresId.clear();
    if (std::ranges::any_of(RoomManager::BundlesOf(RoomOrderManager::GetRoomId(roomIndex)),
            GameBundleManager::IsDownloadingBundle)) {
        UIGameTips::ShowLocalizationTips("Tips_RoomPreLoading");
        return;
    }
    if (roomIndex == User().availableRoomIndex)
        User().SetFixedViewRoomIndex(-1);
    SeeRoom(roomIndex);
}

void UserRoomManager::OnSyncRoomChange(int roomIndex)
{
    if (!RoomManager::IsOnDevice(roomIndex))
        User().SetFixedViewRoomIndex(roomIndex = FirstPackedRoom());
    SeeRoom(roomIndex);
}

// --- For developers ---

bool UserRoomManager::JumpToNewRoom(int roomIndex)
{
    if (roomIndex < 0 || roomIndex >= MergeBaseSettingData::Instance->maxRoomCount)
        return false;
    User().SetAvailableRoomIndex(roomIndex);
    LoadUserRoomData();
    return true;
}

void UserRoomManager::DebugDecoRoom()
{
    const int roomIndex = User().availableRoomIndex;
    if (const RoomData* room = RoomManager::GetRoomByIndex(roomIndex); room && !room->furnitures.empty()) {
        AddPieces(userRooms.back(), *room, room->furnitures.size() - 1);
        SaveRoom(roomIndex);
    }
}
