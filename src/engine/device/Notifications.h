#pragma once

#include "engine/core/Clock.h"

#include <string>
#include <vector>

// Short notes that the device shows outside the game, to call the player back. A desktop shows them while the
// game runs, in the background, too; one that is due after its end never comes.
namespace Notifications {
struct Notification {
    std::string title, text;
    std::string icon; // of the phone's package
    std::string data; // tells the game what brought the player back
};

void Schedule(Notification notification, float seconds); // from now
void CancelAll(); // those that have not been shown yet
// The data of the one that the player has tapped, once; "" when he came by himself.
std::string TakeOpened();
void SetOpened(std::string data); // the device calls it

struct Scheduled {
    Notification notification;
    Ticks utcTime = 0;
};
const std::vector<Scheduled>& All();
void RunFrame(); // shows what is due
}
