#include "shell/UILogin.h"

#include "economy/HeartManager.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/widgets/Button.h"
#include "framework/App.h"
#include "framework/GameDebug.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/QuillvanePluginSetting.h"
#include "sdk/TAAnalytics.h"
#include "sdk/ThinkingAnalyticsUtils.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/Edition.h"
#include "shell/LocalUser.h"
#include "shell/MapState.h"
#include "ui/AgileManager.h"
#include "ui/UIWindowManager.h"

namespace {
void TraceLogin()
{
    constexpr std::string_view Key = "Trace_Logined";
    const LocalUser& user = LocalUser::Current();
    const bool isFirst = Preferences::GetInt(Key) == 0;
    Preferences::SetInt(Key, 1);
    TAAnalytics::TraceDictionary("T0F",
        { { "U", "" }, { "I", TAAnalytics::GetLoginType() }, { "L", std::to_string(user.mergeLevel) },
            { "A1", std::to_string(user.coins) }, { "B1", std::to_string(user.diamond) },
            { "SN", std::to_string(user.star) }, { "RN", std::to_string(user.availableRoomIndex) },
            { "LN", std::to_string(HeartManager::HeartCount()) },
            { "CN", std::to_string(ThinkingAnalyticsUtils::GetUnlockChainCount()) },
            { "F", isFirst ? "1" : "0" } });
    GameDebug::Log("TA Trace Login", "打点T0F了");
}
}

void UILogin::OnCreate()
{
    loginBtn = Find<Button>("BtnLogin");
    AddClickEvent(loginBtn, [this] { StartGame(); });
    AddLink("ButtonService", QuillvanePluginSetting::GetUserServiceUrl);
    AddLink("ButtonPrivacy", QuillvanePluginSetting::GetPrivacyPolicyUrl);
}

// Some editions have no such button, and one without an address is not shown.
void UILogin::AddLink(std::string_view buttonName, std::string (*address)())
{
    const auto button = Find<Button>(buttonName, Transform());
    if (!button)
        return;
    button->GetNode().SetActive(!address().empty());
    AddClickEvent(button, [address] { Device::OpenUrl(address()); });
}

void UILogin::OnPreShow()
{
    loginBtn->GetNode().SetActive(false);
}

void UILogin::OnShowOver()
{
    if (const auto logo = Find<Node>("Logo", Transform())) // some editions have it in the picture behind
        logo->SetActive(true);
    AgileManager::Mode2("UI_Btn_Show", &loginBtn->GetNode()).Play();
}

void UILogin::StartGame()
{
    ZazazEderidezIduvarive::Track_first_click_enter();
    UIWindowManager::Instance()->Hide<UILogin>();
    App::Instance()->ChangeState(std::make_unique<MapState>(-1));
    loginBtn->SetInteractable(false);
    QuillvanePlugin::Firebase.LogEvent("login");
    if (Edition::TracesLogin())
        TraceLogin();
}
