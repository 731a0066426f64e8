#include "shell/RegisterComponents.h"

#include "common_ui/UILocalization.h"
#include "common_ui/WindowSurroundings.h"
#include "home/AdaptationRoom.h"
#include "shell/AdaptationGameCamera.h"
#include "shell/LarkmoorLoader.h"
#include "shell/UIMainLoading.h"

void RegisterGameComponents()
{
    ComponentTypes::Register<AdaptationGameCamera>("AdaptationGameCamera");
    ComponentTypes::Register<AdaptationRoom>("AdaptationRoom");
    ComponentTypes::Register<LarkmoorLoader>("LarkmoorLoader");
    ComponentTypes::Register<UILocalization>("UILocalization");
    ComponentTypes::Register<UIMainLoading>("UIMainLoading");
    ComponentTypes::Register<WindowSurroundings>("WindowSurroundings");
}
