#pragma once

#include "home/RoomDownloadWindow.h"

// Leads into a room that is open, but not on the device.
class UIDownloadingRoom final : public RoomDownloadWindow {
public:
    void OpenRoomIndex(int newRoomIndex);

private:
    int TargetRoom() const override { return roomIndex; }
    void EnterRoom() override;

    int roomIndex = 0;
};
