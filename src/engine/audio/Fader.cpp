#include "engine/audio/Fader.h"

#include "engine/core/Clock.h"

#include <algorithm>

void Fader::MoveTo(float newGoal, float secondsFromNothingToAll)
{
    goal = newGoal;
    seconds = secondsFromNothingToAll;
    lastUpdate = Clock::RealTime();
    Update();
}

bool Fader::Update()
{
    const double now = Clock::RealTime();
    const float passed = static_cast<float>(now - lastUpdate);
    lastUpdate = now;
    if (!IsMoving())
        return false;
    const float step = seconds > 0 ? passed / seconds : 1;
    value = goal > value ? std::min(goal, value + step) : std::max(goal, value - step);
    return true;
}
