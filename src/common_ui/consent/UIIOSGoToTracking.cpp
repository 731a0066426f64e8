#include "common_ui/consent/UIIOSGoToTracking.h"

#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"

void UIIOSGoToTracking::OnCreate()
{
    AddClickEvent("ButtonOK", [this] { GoToTracking(); });
}

void UIIOSGoToTracking::OnPreShow()
{
    QuillvanePlugin::GA.LogEvent("LAT_Progress:0");
}

void UIIOSGoToTracking::GoToTracking()
{
    QuillvanePlugin::GA.LogEvent("LAT_Progress:1");
    DB::SetInt("TrackLAT", 1);
}
