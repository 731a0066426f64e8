#include "shell/RegisterComponents.h"

#include "common_ui/UILocalization.h"
#include "shell/LarkmoorLoader.h"
#include "shell/UIMainLoading.h"

void RegisterGameComponents()
{
    ComponentTypes::Register<LarkmoorLoader>("LarkmoorLoader");
    ComponentTypes::Register<UILocalization>("UILocalization");
    ComponentTypes::Register<UIMainLoading>("UIMainLoading");
}
