#include "home/RoomProjectSettingData.h"

#include <algorithm>

bool RoomProjectSettingData::IsInPackageRoom(int roomId) const
{
    return std::ranges::count(roomIndexA, roomId) > 0;
}
