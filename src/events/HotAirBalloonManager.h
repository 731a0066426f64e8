#pragma once

#include "engine/core/Math.h"
#include "framework/SingleInstance.h"

// The balloon that crosses the board with a present.
class HotAirBalloonManager : public SingleInstance<HotAirBalloonManager> {
public:
    HotAirBalloonManager()
        : SingleInstance(RefuseSecond { "重复的单例：HotAirBalloonManager" })
    {
    }

    static bool IsOpenAble() { return false; }
    static void PerDayLogic() { }

    void OnUpdate() { } // every frame
    Vec3 GetBalloonPos() const { return {}; }
    void SetBalloonPos(Vec3 position) { }
    void BalloonVanish() { }
    void OnClickBalloon() { } // shows its present
    void HideBalloon() { }
    // Shows one that was hidden with the board.
    void RebackBalloon() { }
};
