#pragma once

#include "framework/SingleInstance.h"

// The balloon that crosses the board with a present.
class HotAirBalloonManager : public SingleInstance<HotAirBalloonManager> {
public:
    HotAirBalloonManager()
        : SingleInstance(RefuseSecond { "重复的单例：HotAirBalloonManager" })
    {
    }

    // Shows one that was hidden with the board.
    void RebackBalloon() { }
};
