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

    int GetCanBuildCount(int roomIndex) const { return 0; } // furniture that the player's stars pay for
    bool IsFinishedRoom(int roomIndex) const { return false; }
    bool GetFurniture(int roomIndex, int furnitureId) const { return false; } // it is built
    bool CheckNewRoomUnlock() { return false; } // the room is finished, and there is a next one
};
