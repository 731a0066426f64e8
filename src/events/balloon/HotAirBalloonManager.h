#pragma once

#include "engine/core/Math.h"
#include "framework/SingleInstance.h"

#include <memory>
#include <string_view>
#include <vector>

// Now and then a balloon crosses the board with what an order still lacks. This decides when it comes and what
// it brings; UIMergeMenu flies it.
class HotAirBalloonManager : public SingleInstance<HotAirBalloonManager> {
public:
    static constexpr std::string_view Bundle = "ui/ui_balloon";
    static constexpr const char* GENERATE_TIME = "GenerateHotAirBloonTime"; // none comes while this runs
    static constexpr const char* ADS_KEY = "GetHotAirBloon";

    HotAirBalloonManager();
    ~HotAirBalloonManager();

    static bool IsOpenAble();
    static void PerDayLogic();

    void OnUpdate(); // every frame
    bool IsFlying() const;
    Vec3 GetBalloonPos() const;
    void SetBalloonPos(Vec3 position);
    void BalloonVanish();
    void OnClickBalloon(); // shows its present
    void HideBalloon();
    // Shows one that was hidden with the board.
    void RebackBalloon();

private:
    class BalloonObject;

    bool CanGenerate() const;
    void GenerateBalloon();
    std::vector<int> GetItemId(); // one or two; none when no order lacks anything

    std::unique_ptr<BalloonObject> balloon; // from the first flight on
    int lastTaskId = 0;
    double m_time = 0; // of the last attempt
    float secondsPlayed = 0, secondsBetween = 0; // on the board since the last one, and until the next
};
