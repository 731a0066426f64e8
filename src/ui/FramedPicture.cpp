#include "ui/FramedPicture.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Fields.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"

void FramedPicture::ResetToBeginningPos()
{
    curFrame = 0;
}

void FramedPicture::OnStart() { }
void FramedPicture::OnUpdate() { }

void FramedPicture::Describe(Fields& field)
{
    field("prefix", prefix);
    field("frameCount", frameCount);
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
