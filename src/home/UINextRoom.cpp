#include "home/UINextRoom.h"

#include "shell/LocalUser.h"

int UINextRoom::TargetRoom() const
{
    return LocalUser::Current().availableRoomIndex + 1;
}

void UINextRoom::EnterRoom() { }
