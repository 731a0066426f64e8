#include "home/RoomManager.h"

#include "home/RoomProjectSettingData.h"
#include "shell/LocalUser.h"

#include <algorithm>

namespace {
// The last entry also holds for all places after it; without any it is 1.
template <class T> T EntryAt(const std::vector<T>& list, int place)
{
    return list.empty() ? 1 : list[std::min(static_cast<std::size_t>(place), list.size() - 1)];
}

int OrNewest(int roomIndex)
{
    return roomIndex == -1 ? LocalUser::Current().availableRoomIndex : roomIndex;
}
}

int RoomManager::GetRoomLevel(int roomIndex)
{
    return EntryAt(RoomProjectSettingData::Instance->RoomLevelArray, OrNewest(roomIndex));
}

int RoomManager::GetRoomLevelTotalStarCount(int roomLevel)
{
    return EntryAt(RoomProjectSettingData::Instance->RoomLevelStar, roomLevel - 1);
}

float RoomManager::GetRoomTime(int roomIndex)
{
    return EntryAt(RoomProjectSettingData::Instance->RoomTimeArray, OrNewest(roomIndex));
}

std::vector<std::string> RoomManager::BundlesOf(int roomId)
{
    return { "room/room" + std::to_string(roomId) };
}
