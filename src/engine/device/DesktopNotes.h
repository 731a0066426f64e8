#pragma once

#include "engine/device/Notifications.h"

// The desktop's own notes, by way of its session bus. Without a desktop they are a line in the log.
namespace DesktopNotes {
void Show(const Notifications::Notification& notification);
void RunFrame(); // hears whether one was tapped
}
