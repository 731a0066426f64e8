/*
 * Works out the screen's aspect and notch size and passes changes on to listeners. Init stores the
 * design's size, picks a screen and then measures it; the order matters, because the fringe
 * calculations read the design's orientation and the aspect back through Instance(). Later screen
 * changes update both values before the listeners run.
 */
#include "framework/ScreenAdaption.h"

#include "engine/draw/Screen.h"
#include "framework/GameDebug.h"

int ScreenAdaption::PlatformScreen::GetWidth() const
{
    return Screen::Width();
}
int ScreenAdaption::PlatformScreen::GetHeight() const
{
    return Screen::Height();
}

float ScreenAdaption::DefaultScreen::GetFringeSize() const
{
    const Rect safe = Screen::SafeArea();
    return Instance().IsLandscapeDesign() ? safe.x : safe.y;
}

float ScreenAdaption::AndroidScreen::GetFringeSize() const
{
    const Rect safe = Screen::SafeArea();
    // With a height of 2400 and a safe area that ends at 2300, the notch is 100.
    if (!Instance().IsLandscapeDesign())
        return static_cast<float>(GetHeight()) - safe.Max().y;
    return safe.x != 0 ? safe.x : static_cast<float>(GetWidth()) - safe.Max().x;
}

float ScreenAdaption::IOSScreen::GetFringeSize() const
{
    constexpr float UsualSize = 115;
    const ScreenAdaption& adaption = Instance();
    if (const float left = Screen::SafeArea().x; left > 0)
        return left;
    // A portrait screen of 1000 x 2200 has an aspect of 0.45 and counts as long; a shorter screen
    // keeps the fringe size stored so far.
    const bool isLong = adaption.IsLandscapeDesign() ? adaption.Aspect() >= 2 : adaption.Aspect() <= 0.5f;
    return isLong ? UsualSize : adaption.FringeSize();
}

ScreenAdaption& ScreenAdaption::Instance()
{
    static ScreenAdaption adaption;
    return adaption;
}

ScreenAdaption::ScreenAdaption()
{
    Screen::Changed().Add({ this, &ScreenAdaption::TakeNewScreen });
}

void ScreenAdaption::Init(float width, float height, std::unique_ptr<PlatformScreen> screen)
{
    gameWidth = width;
    gameHeight = height;
    defaultAspect = width / height;
    gameScreen = screen ? std::move(screen) : std::make_unique<AndroidScreen>();
    GameDebug::Log("Adaptation", "GameScreen.GetWidth():{};GameScreen.GetHeight():{}", gameScreen->GetWidth(),
        gameScreen->GetHeight());
    // Has to come before GetFringeSize, since IOSScreen judges long screens by the aspect.
    UpdateAspect();
    fringeSize = gameScreen->GetFringeSize();
    GameDebug::Log("TestFringe", "FringeSize = {}", fringeSize);
}

void ScreenAdaption::UpdateAspect()
{
    if (gameScreen)
        aspect = static_cast<float>(gameScreen->GetWidth()) / static_cast<float>(gameScreen->GetHeight());
}

void ScreenAdaption::RefreshScreen()
{
    // Only the aspect is measured anew here; the fringe size stays.
    UpdateAspect();
    sizeChanged();
}

void ScreenAdaption::TakeNewScreen()
{
    UpdateAspect();
    if (gameScreen)
        fringeSize = gameScreen->GetFringeSize();
    sizeChanged();
}
