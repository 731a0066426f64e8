// The hot air balloon crosses the board. It hangs below the menu, which moves it.

#include "board_panels/UIMergeMenu.h"
#include "engine/core/Clock.h"
#include "events/balloon/HotAirBalloonManager.h"
#include "events/balloon/HotAirBloonSettingData.h"
#include "framework/CountDownManager.h"

namespace {
constexpr float CrashSeconds = 0.3f;
constexpr double SecondsToNext = 3; // after a crash
}

void UIMergeMenu::StartDownBalloon()
{
    leg = { Find<Node>("BalloonStart")->Position(), Find<Node>("BalloonEnd")->Position(), 0,
        static_cast<float>(HotAirBloonSettingData::Instance->duration) };
    playingBalloon = true;
    pauseBalloon = false;
}

void UIMergeMenu::SlowDownBalloon()
{
    leg = { HotAirBalloonManager::Instance()->GetBalloonPos(), leg.to, 0,
        (leg.duration - leg.startTime) * HotAirBloonSettingData::Instance->slowTime };
}

void UIMergeMenu::CrashBalloon()
{
    leg = { HotAirBalloonManager::Instance()->GetBalloonPos(), Find<Node>("BalloonStart")->Position(), 0,
        CrashSeconds };
    CountDownManager::Instance()->StartCountDown(
        "GenerateHotAirBloonTime", SecondsToNext, CountDownManager::CountDownType::Local);
    needShowBalloonUI = true;
}

void UIMergeMenu::FlyBalloon()
{
    if (!playingBalloon || pauseBalloon)
        return;
    auto& balloons = *HotAirBalloonManager::Instance();
    leg.startTime += Clock::DeltaTime();
    if (leg.startTime < leg.duration)
        return balloons.SetBalloonPos(Lerp(leg.from, leg.to, Clamp01(leg.startTime / leg.duration)));
    balloons.BalloonVanish();
    playingBalloon = false;
    if (std::exchange(needShowBalloonUI, false))
        balloons.OnClickBalloon();
}
