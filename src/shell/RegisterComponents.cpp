#include "shell/RegisterComponents.h"

#include "shell/LarkmoorLoader.h"
#include "shell/UIMainLoading.h"

void RegisterGameComponents()
{
    ComponentTypes::Register<LarkmoorLoader>("LarkmoorLoader");
    ComponentTypes::Register<UIMainLoading>("UIMainLoading");
}
