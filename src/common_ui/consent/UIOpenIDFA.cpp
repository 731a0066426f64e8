#include "common_ui/consent/UIOpenIDFA.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/DeviceInfo.h"
#include "framework/GameDebug.h"
#include "framework/LocalizationManager.h"
#include "sdk/QuillvanePlugin.h"
#include "ui/StateUI.h"

static constexpr std::string_view Opened = "IDFA:PopOpenGuide";

void UIOpenIDFA::ShowTips()
{
    CurrentUI().Show<UIOpenIDFA>();
}

void UIOpenIDFA::HideTips()
{
    CurrentUI().Hide<UIOpenIDFA>();
}

void UIOpenIDFA::OnCreate()
{
    AddClickEvent("ImageMask", HideTips);
}

void UIOpenIDFA::OnPreShow()
{
    const bool isOld = DeviceInfo::GetIOSVersionID() < 14;
    AppExtensions::SetSprite(Find<Image>("ImageIcon"), isOld ? "c_idfa_13" : "c_idfa_14");
    Find<Text>("TextTips")
        ->SetValue(LocalizationManager::GetLocalizationStr(isOld ? "UI_Tracking2" : "UI_Tracking"));
    QuillvanePlugin::GA.LogEvent(Opened);
    QuillvanePlugin::Firebase.LogEvent(Opened);
    GameDebug::Log("UIOpenIDFA", "{}", Opened);
}
