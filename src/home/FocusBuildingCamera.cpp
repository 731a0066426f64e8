#include "home/FocusBuildingCamera.h"

void FocusBuildingCamera::Init()
{
    HasInit = true;
}

void FocusBuildingCamera::RefreshFocusData() { }

void FocusBuildingCamera::FocusFurniture(const FurnitureData&, float, Action onFinish)
{
    onFinish();
}

void FocusBuildingCamera::FocusRoomCenter(Action onFinish)
{
    onFinish();
}
