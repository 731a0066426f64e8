#include "home/UIDownloadingRoom.h"

#include "home/UserRoomManager.h"
#include "ui/StateUI.h"

void UIDownloadingRoom::OpenRoomIndex(int newRoomIndex)
{
    roomIndex = newRoomIndex;
    CurrentUI().Pop(*this);
}

void UIDownloadingRoom::EnterRoom()
{
    CurrentUI().ClosePop();
    UserRoomManager::Instance()->OnRoomChange(roomIndex);
}
