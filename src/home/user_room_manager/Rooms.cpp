// The way from one room to the next.

#include "home/UserRoomManager.h"

bool UserRoomManager::CheckNewRoomUnlock()
{
    return false;
}

void UserRoomManager::UnlockNewRoom() { }
void UserRoomManager::OnRoomChange(int) { }
void UserRoomManager::OnSyncRoomChange(int) { }

bool UserRoomManager::JumpToNewRoom(int)
{
    return false;
}

void UserRoomManager::DebugDecoRoom() { }
