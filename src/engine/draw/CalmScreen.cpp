#include "engine/draw/CalmScreen.h"

#include "engine/core/Clock.h"
#include "engine/input/Input.h"

static constexpr double SecondsUntilCalm = 10;

CalmScreen::CalmScreen()
    : lastTouch(Clock::RealTime())
{
    Gestures::TouchStart().Add({ this, &CalmScreen::OnTouchStart });
    Gestures::TouchUp().Add({ this, &CalmScreen::OnTouchUp });
}

CalmScreen::~CalmScreen()
{
    Gestures::TouchStart().Remove({ this, &CalmScreen::OnTouchStart });
    Gestures::TouchUp().Remove({ this, &CalmScreen::OnTouchUp });
}

void CalmScreen::OnTouchStart(const Touch&)
{
    ++fingers;
}

void CalmScreen::OnTouchUp(const Touch&)
{
    --fingers;
    lastTouch = Clock::RealTime();
}

bool CalmScreen::LeavesOutPicture()
{
    const bool isCalm = fingers == 0 && Clock::RealTime() - lastTouch >= SecondsUntilCalm
        && OnlyDecorationMoves && OnlyDecorationMoves();
    return hasLeftOut = isCalm && !hasLeftOut;
}
