#include "home/UIDownloadingRoom.h"

void UIDownloadingRoom::OpenRoomIndex(int newRoomIndex)
{
    roomIndex = newRoomIndex;
}

void UIDownloadingRoom::EnterRoom() { }
