#pragma once

#include "ui/UIPopUp.h"

// Base of the windows that lead into a room. They show its picture, and a bar while its art is on its way;
// when that fails, the player can test the connection.
class RoomDownloadWindow : public UIPopUp {
protected:
    virtual int TargetRoom() const = 0; // its index
    virtual void EnterRoom() = 0; // the player wants to

    int DownloadingCount() const; // bundles on their way

    void OnCreate() override;
    void OnPreShow() override;
    void OnHideOver() override;
};
