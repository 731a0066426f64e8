#pragma once

// Notes on the phone's screen that call the player back. None are shown at present.
class NotificationTool {
public:
    NotificationTool() = delete;

    // When the energy will be full again.
    static void SetHeartMaxMinutes(int minutes) { }
};
