#include "ui/RegisterComponents.h"

#include "engine/scene/Component.h"
#include "framework/State.h"
#include "ui/AgileManager.h"
#include "ui/AnimationSpeed.h"
#include "ui/FramedPicture.h"
#include "ui/MutualExclusionObject.h"
#include "ui/NumberDrawer.h"
#include "ui/PageSelector.h"
#include "ui/RawImageColor.h"
#include "ui/StateUI.h"
#include "ui/TextMeshWriterEffect.h"
#include "ui/UIWindowAnimation.h"

void RegisterUIComponents()
{
    ComponentTypes::Register<AgileWorkingCamera>("AgileWorkingCamera");
    ComponentTypes::Register<AnimationSpeed>("AnimationSpeed");
    ComponentTypes::Register<FramedImage>("FramedImage");
    ComponentTypes::Register<FramedSprite>("FramedSprite");
    ComponentTypes::Register<MutualExclusionObject>("MutualExclusionObject");
    ComponentTypes::Register<NumberDrawer>("NumberDrawer");
    ComponentTypes::Register<PageSelector>("PageSelector");
    ComponentTypes::Register<RawImageColor>("RawImageColor");
    ComponentTypes::Register<TextMeshWriterEffect>("TextMeshWriterEffect");
    ComponentTypes::Register<UIAgileObject>("UIAgileObject");
    ComponentTypes::Register<UILayerCheck>("UILayerCheck");
    ComponentTypes::Register<UIWindowAnimation>("UIWindowAnimation");
    State::SetUIFactory([] { return std::make_shared<StateUI>(); });
}
