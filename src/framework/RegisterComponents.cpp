/*
 * Registers nine component classes with ComponentTypes, each under a string equal to its class
 * name. The compiler does not link the two, so renaming a class leaves its string, and whatever
 * refers to it, as it was.
 */
#include "framework/RegisterComponents.h"

#include "framework/Adaptation.h"
#include "framework/SpriteDetector.h"
#include "framework/tools/FPSLogger.h"

void RegisterFrameworkComponents()
{
    ComponentTypes::Register<AdaptationCamera>("AdaptationCamera");
    ComponentTypes::Register<AdaptationCanvas>("AdaptationCanvas");
    ComponentTypes::Register<AdaptationFoot>("AdaptationFoot");
    ComponentTypes::Register<AdaptationFringe>("AdaptationFringe");
    ComponentTypes::Register<AdaptationScale>("AdaptationScale");
    ComponentTypes::Register<AdaptationScaleToFill>("AdaptationScaleToFill");
    ComponentTypes::Register<AdaptationSpriteBG>("AdaptationSpriteBG");
    ComponentTypes::Register<FPSLogger>("FPSLogger");
    ComponentTypes::Register<SpriteDetector>("SpriteDetector");
}
