#pragma once

#include "engine/core/Json.h"

#include <string>

// A notice as the game's makers write it into the remote configuration.
struct UINoticeData {
    std::string id;
    int room = 0; // not used
    int minVersion = 0, maxVersion = 0; // build numbers that show it; 0 for no bound
    std::string startTime, endTime; // local time; blank for no bound
    std::string title, content, buttonContent;
    bool popOnce = false; // only once for each save
    std::string url; // opened by the button
    bool closeApp = false; // the button ends the game
    int userType = 0; // 0 for everybody; 1 for new installations, 2 for upgraded ones

    bool IsAvailable() const; // now, for this player

    JSON_FIELDS(UINoticeData, id, room, minVersion, maxVersion, startTime, endTime, title, content,
        buttonContent, popOnce, url, closeApp, userType)
};
