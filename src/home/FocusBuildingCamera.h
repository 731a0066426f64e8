#pragma once

#include "engine/core/Action.h"

struct FurnitureData;

// Moves the home's camera to what is being built, and back. It never shows anything outside the room.
class FocusBuildingCamera {
public:
    FocusBuildingCamera() = delete;

    static inline bool HasInit = false;

    static void Init();
    static void RefreshFocusData(); // after a change of the room or the screen

    // Both call back in any case, also when there is nowhere to go.
    static void FocusFurniture(const FurnitureData& furniture, float delay, Action onFinish);
    static void FocusRoomCenter(Action onFinish);
};
