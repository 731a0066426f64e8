#pragma once

#include "engine/core/Json.h"

// The size of a room's picture, in design pixels, and of its part that must always be seen.
struct RoomAdaptation {
    int realWidth = 1440, realHeight = 2340;
    int activeWidth = 1080, activeHeight = 1920;
    JSON_FIELDS(RoomAdaptation, realWidth, realHeight, activeWidth, activeHeight)
};
