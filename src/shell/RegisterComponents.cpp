#include "shell/RegisterComponents.h"

#include "common_ui/ImageLocalization.h"
#include "common_ui/ReadingOrder.h"
#include "common_ui/SoundOnShow.h"
#include "common_ui/UILocalization.h"
#include "common_ui/WindowSurroundings.h"
#include "common_ui/notices/NotificationTool.h"
#include "home/AdaptationRoom.h"
#include "home/CameraFocusCurve.h"
#include "home/room/BuildEffectMaker.h"
#include "home/room/GrowAnimMaker.h"
#include "home/room/GrowAnimSelector.h"
#include "sdk/DebugSwitch.h"
#include "shell/AdaptationGameCamera.h"
#include "shell/LarkmoorLoader.h"
#include "shell/UIMainLoading.h"
#include "shell/film/VideoLoader.h"
#include "shop/DiscountGroup.h"

void RegisterGameComponents()
{
    ComponentTypes::Register<AdaptationGameCamera>("AdaptationGameCamera");
    ComponentTypes::Register<AdaptationRoom>("AdaptationRoom");
    ComponentTypes::Register<BuildEffectMaker>("BuildEffectMaker");
    ComponentTypes::Register<CameraFocusCurve>("CameraFocusCurve");
    ComponentTypes::Register<DebugSwitch>("DebugSwitch");
    ComponentTypes::Register<DiscountGroup>("DiscountGroup");
    ComponentTypes::Register<GrowAnimMaker>("GrowAnimMaker");
    ComponentTypes::Register<GrowAnimSelector>("GrowAnimSelector");
    ComponentTypes::Register<ImageLocalization>("ImageLocalization");
    ComponentTypes::Register<LarkmoorLoader>("LarkmoorLoader");
    ComponentTypes::Register<NotificationTool>("NotificationTool");
    ComponentTypes::Register<ReadingOrder>("ReadingOrder");
    ComponentTypes::Register<SoundOnShow>("SoundOnShow");
    ComponentTypes::Register<UILocalization>("UILocalization");
    ComponentTypes::Register<UIMainLoading>("UIMainLoading");
    ComponentTypes::Register<VideoLoader>("VideoLoader");
    ComponentTypes::Register<WindowSurroundings>("WindowSurroundings");
}
