// Which furniture the player may build next, and what it costs.

#include "home/UserRoomManager.h"

int UserRoomManager::GetPrice(const FurnitureData&)
{
    return 0;
}

std::vector<int> UserRoomManager::GetCanBuildFurnituresId(int)
{
    return {};
}

int UserRoomManager::GetCanBuildCount(int)
{
    return 0;
}
