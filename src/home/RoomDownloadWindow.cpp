#include "home/RoomDownloadWindow.h"

int RoomDownloadWindow::DownloadingCount() const
{
    return 0;
}

void RoomDownloadWindow::OnCreate() { }
void RoomDownloadWindow::OnPreShow() { }
void RoomDownloadWindow::OnHideOver() { }
