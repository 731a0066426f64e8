#include "home/UINextRoom.h"

#include "common_ui/MapPopManager.h"
#include "economy/MergeBaseSettingData.h"
#include "framework/App.h"
#include "home/RoomManager.h"
#include "home/UserRoomManager.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "ui/StateUI.h"

#include <algorithm>

int UINextRoom::NextRoom()
{
    return std::min(
        LocalUser::Current().availableRoomIndex + 1, MergeBaseSettingData::Instance->maxRoomCount - 1);
}

void UINextRoom::OnPreShow()
{
    RoomDownloadWindow::OnPreShow();
    if (RoomManager::IsOnDevice(NextRoom()))
        return;
    MapPopManager::Add("PopNextRoom")
        .SetPriority(MapPopManager::PopPriority::Normal)
        .SetCondition([] {
            return RoomManager::IsOnDevice(NextRoom()) && UserRoomManager::Instance()->CheckNewRoomUnlock();
        })
        .SetPop([] { CurrentUI().Pop<UINextRoom>(); });
    MapPopManager::CheckPopWindow();
}

void UINextRoom::EnterRoom()
{
    UserRoomManager::Instance()->UnlockNewRoom();
    CurrentUI().ClosePop();
    const int newest = LocalUser::Current().availableRoomIndex;
    const auto* home = App::Instance()->GetState<MapState>();
    if (home && home->GetCurrentRoomIndex() != newest)
        UserRoomManager::Instance()->OnRoomChange(newest);
}
