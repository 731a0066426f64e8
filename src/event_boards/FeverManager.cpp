#include "event_boards/FeverManager.h"

#include "engine/core/Clock.h"
#include "event_boards/TimeMergeSettingData.h"
#include "framework/GameAudioManager.h"

#include <algorithm>

namespace {
constexpr float MaxFeverPoint = 100;

const TimeMergeSettingData& Settings()
{
    return *TimeMergeSettingData::Instance;
}

float Share(double part, float whole)
{
    return whole > 0 ? std::clamp(static_cast<float>(part) / whole, 0.f, 1.f) : 1;
}
}

void FeverManager::OnMerge()
{
    if (inFeverMode)
        return;
    const double now = Clock::RealTime();
    const bool isQuick = now - lastGetFPTime <= Settings().feverMergeInterval;
    lastGetFPTime = now;
    if (isQuick)
        feverPoint += Settings().onceTimeFeverPoint;
    if (feverPoint >= MaxFeverPoint)
        EnterFeverMode();
}

void FeverManager::OnUpdate()
{
    const double now = Clock::RealTime();
    if (inFeverMode) {
        if (now >= endFeverTime)
            EndFeverMode();
        return;
    }
    if (now - lastGetFPTime < Settings().feverReduceInterval
        || now - lastReduceTime < Settings().reduceInterval)
        return;
    feverPoint = std::max(feverPoint - Settings().reduceFeverPoint, 0.f);
    lastReduceTime = now;
}

void FeverManager::EnterFeverMode()
{
    inFeverMode = true;
    endFeverTime = Clock::RealTime() + Settings().feverMergeDuration;
    GameAudioManager::PlayMusic("sound_subgamefever");
}

void FeverManager::EndFeverMode()
{
    inFeverMode = false;
    feverPoint = 0;
    lastGetFPTime = Clock::RealTime();
    GameAudioManager::PlayMusic("sound_subgametime");
}

void FeverManager::OnGamePause()
{
    pauseTime = Clock::RealTime();
}

void FeverManager::OnGameResume()
{
    const double paused = Clock::RealTime() - pauseTime;
    for (double* time : { &lastGetFPTime, &lastReduceTime, &endFeverTime })
        *time += paused;
}

float FeverManager::GetFeverProgress() const
{
    return Share(feverPoint, MaxFeverPoint);
}

float FeverManager::GetFeverColdProgress() const
{
    return Share(Clock::RealTime() - lastGetFPTime, Settings().feverReduceInterval);
}

float FeverManager::GetFeverEndProgress() const
{
    return 1 - Share(endFeverTime - Clock::RealTime(), Settings().feverMergeDuration);
}
