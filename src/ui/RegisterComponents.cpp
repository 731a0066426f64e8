/*
 * Registers the component types of the UI under their names and gives State a way to make its UI
 * object.
 */
#include "ui/RegisterComponents.h"

#include "engine/scene/Component.h"
#include "framework/State.h"
#include "ui/AgileManager.h"
#include "ui/AnimationSpeed.h"
#include "ui/FramedPicture.h"
#include "ui/GreyGroups.h"
#include "ui/MutualExclusionObject.h"
#include "ui/NumberDrawer.h"
#include "ui/PageSelector.h"
#include "ui/RawImageColor.h"
#include "ui/StateUI.h"
#include "ui/TextMeshWriterEffect.h"
#include "ui/UIWindowAnimation.h"
#include "ui/UseChildHeight.h"

// The text is the same as the class name in each line. A new component type needs its own line
// here; some types share a header, so there are fewer includes than registrations.
void RegisterUIComponents()
{
    ComponentTypes::Register<AgileWorkingCamera>("AgileWorkingCamera");
    ComponentTypes::Register<AnimationSpeed>("AnimationSpeed");
    ComponentTypes::Register<FramedImage>("FramedImage");
    ComponentTypes::Register<FramedSprite>("FramedSprite");
    ComponentTypes::Register<GreyImageGroup>("GreyImageGroup");
    ComponentTypes::Register<GreySpriteGroup>("GreySpriteGroup");
    ComponentTypes::Register<MutualExclusionObject>("MutualExclusionObject");
    ComponentTypes::Register<NumberDrawer>("NumberDrawer");
    ComponentTypes::Register<PageSelector>("PageSelector");
    ComponentTypes::Register<RawImageColor>("RawImageColor");
    ComponentTypes::Register<TextMeshWriterEffect>("TextMeshWriterEffect");
    ComponentTypes::Register<UIAgileObject>("UIAgileObject");
    ComponentTypes::Register<UILayerCheck>("UILayerCheck");
    ComponentTypes::Register<UIWindowAnimation>("UIWindowAnimation");
    ComponentTypes::Register<UseChildHeight>("UseChildHeight");
    // State receives a function instead of an object, and each call of it makes a new StateUI,
    // with its own empty set of opened windows.
    State::SetUIFactory([] { return std::make_shared<StateUI>(); });
}
