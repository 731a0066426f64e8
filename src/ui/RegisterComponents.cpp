#include "ui/RegisterComponents.h"

#include "engine/scene/Component.h"
#include "framework/State.h"
#include "ui/AgileManager.h"
#include "ui/StateUI.h"
#include "ui/UIWindowAnimation.h"

void RegisterUIComponents()
{
    ComponentTypes::Register<AgileWorkingCamera>("AgileWorkingCamera");
    ComponentTypes::Register<UIAgileObject>("UIAgileObject");
    ComponentTypes::Register<UILayerCheck>("UILayerCheck");
    ComponentTypes::Register<UIWindowAnimation>("UIWindowAnimation");
    State::SetUIFactory([] { return std::make_shared<StateUI>(); });
}
