#include "home/UserRoomManager.h"

UserRoomManager::UserRoomManager()
    : SingleInstance(RefuseSecond { "重复的单例" })
{
}
