/*
 * Counts frames by game time and turns the count into a sprite name, which the derived classes put
 * on an Image or a SpriteRenderer. A run that doesn't loop ends on the default sprite.
 */
#include "ui/FramedPicture.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Fields.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"

static constexpr int MostStartFrames = 8;

void FramedPicture::ResetToBeginningPos()
{
    // Only the count goes back; the sprite on show stays until the next step.
    curFrame = 0;
}

void FramedPicture::OnStart()
{
    lastFrameTime = Clock::GameTime();
    curFrame = Random::Range(0, MostStartFrames);
}

void FramedPicture::OnUpdate()
{
    // Tested before the clock, so the default sprite appears at the first update after the last
    // frame is reached.
    if (!bLoop && curFrame + 1 >= frameCount)
        return ShowSprite(defaultSprite);
    if (Clock::GameTime() - lastFrameTime <= 1 / frameRate)
        return;
    // Takes the present time rather than adding an interval, so after a long pause the picture
    // moves on by one frame instead of racing to catch up.
    lastFrameTime = Clock::GameTime();
    ++curFrame;
    // Sprites are numbered from 1: with 4 frames, a start of 2 and a count of 3, (2 + 3) % 4 + 1 =
    // 2.
    ShowSprite(prefix + std::to_string((randFrameStart + curFrame) % frameCount + 1));
}

void FramedPicture::Describe(Fields& field)
{
    field("prefix", prefix);
    field("frameCount", frameCount);
    field("randFrameStart", randFrameStart);
    field("frameRate", frameRate);
    field("bLoop", bLoop);
    field("defaultSprite", defaultSprite);
}

void FramedImage::ShowSprite(std::string_view spriteName)
{
    AppExtensions::SetSprite(GetNode().Get<Image>(), spriteName);
}

void FramedSprite::ShowSprite(std::string_view spriteName)
{
    AppExtensions::SetSprite(GetNode().Get<SpriteRenderer>(), spriteName);
}
