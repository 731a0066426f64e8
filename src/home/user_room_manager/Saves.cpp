// What the player has built, and how it is kept.

#include "home/UserRoomManager.h"

const UserRoomManager::FurnitureInfo* UserRoomManager::UserRoom::GetFurniture(int) const
{
    return nullptr;
}

bool UserRoomManager::UserRoom::IsFinish() const
{
    return false;
}

void UserRoomManager::LoadUserRoomData() { }

const UserRoomManager::UserRoom* UserRoomManager::GetUserRoom(int) const
{
    return nullptr;
}

const UserRoomManager::FurnitureInfo* UserRoomManager::GetFurniture(int, int) const
{
    return nullptr;
}

bool UserRoomManager::IsFinishedRoom(int) const
{
    return false;
}

bool UserRoomManager::UnlockFurniture(int, int)
{
    return false;
}

void UserRoomManager::ChangeFurniture(int, int, int) { }
void UserRoomManager::FinishCurrentRoom(int) { }

std::vector<MergeReward> UserRoomManager::GetRoomReward(int)
{
    return {};
}

UserRoomManager::RoomCoinInfo UserRoomManager::GetRoomCoinInfo(int) const
{
    return {};
}

float UserRoomManager::GetCurrentBuildPercent(int) const
{
    return 0;
}

float UserRoomManager::GetCurrentBuildCountProgress(int) const
{
    return 0;
}

std::string UserRoomManager::GetCurrentBuildProgressStr(int) const
{
    return {};
}
