#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/Component.h"

#include <string>

// Calls the player back when his energy is full: by a note on the phone's screen, in the daytime, while he is
// away. It lives in the start scene.
class NotificationTool final : public Component {
public:
    // After each spending: when the energy will be full again.
    static void SetHeartMaxMinutes(int minutes);

    static void SendHeartNotification(int delayMinutes);
    static void SendRewardNotification(int delayMinutes);
    static void SendTestNotification(); // in half a minute

    void OnStart() override;
    void OnApplicationFocus(bool hasFocus) override;

private:
    static void ComeBack();
    static void OnAnalysis(const std::string& openedBy);

    static int GetHeartDelay(); // minutes from now; 0 for no note

    static inline Ticks heartFullTime = 0; // UTC; 0 while nothing was spent
    bool hasStarted = false;
};
