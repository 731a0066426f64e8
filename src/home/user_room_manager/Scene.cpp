// The room on the screen.

#include "home/UserRoomManager.h"

void UserRoomManager::EnterAvaliableRoom(int, bool) { }
void UserRoomManager::ClearFurnitures() { }

void UserRoomManager::RefreshFurniture(const FurnitureData&, const ViewData&, FurnitureChange change)
{
    if (change.withAgile)
        change.onComplete();
}

void UserRoomManager::HideAllFurniture(int) { }

void UserRoomManager::PlayNewCompleteEffect(int, Action onFinish)
{
    onFinish();
}
