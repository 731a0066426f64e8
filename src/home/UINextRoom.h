#pragma once

#include "home/RoomDownloadWindow.h"

// Opens the next room once one is finished. While its art is on its way, the window can be left: it comes
// back by itself.
class UINextRoom final : public RoomDownloadWindow {
    static int NextRoom();
    int TargetRoom() const override { return NextRoom(); }
    void EnterRoom() override;
    void OnPreShow() override;
};
