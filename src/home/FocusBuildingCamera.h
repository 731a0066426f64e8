#pragma once

// Moves the camera to what is being built.
class FocusBuildingCamera {
public:
    FocusBuildingCamera() = delete;

    static inline bool HasInit = false;

    static void Init() { HasInit = true; }
    static void RefreshFocusData() { } // after a change of the room or the screen
};
