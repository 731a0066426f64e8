#pragma once

#include "framework/SingleInstance.h"

// The player's own rooms: what he has built, and the one to be seen.
class UserRoomManager : public SingleInstance<UserRoomManager> {
public:
    UserRoomManager()
        : SingleInstance(RefuseSecond { "重复的单例" })
    {
    }

    void LoadUserRoomData() { }
    void EnterAvaliableRoom(int roomIndex, bool refreshRoom) { }
    void ClearFurnitures() { }
};
