#include "common_ui/settings/UISupport.h"

#include "cloud/CloudLoginManager.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "shell/GlobalVars.h"
#include "shell/LocalUser.h"
#include "shell/MergeProjectSetting.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
const std::string Separator(43, '-');

std::string WhoText()
{
    CloudLoginManager& cloud = *CloudLoginManager::Instance();
    if (cloud.currLoginState != CloudLoginState::LoginSuccess)
        return fmt::format("ID:{}\n", GlobalVars::GetDeviceId());
    return fmt::format("ID:{}\nAccount:{}\n", cloud.CurrentUser().NumberId(), cloud.Account());
}

std::string Body()
{
    const auto text = LocalizationManager::GetLocalizationStr;
    const LocalUser& user = LocalUser::Current();
    return text("UIContactUs_Title_OnClickSubmit") + "\n" + text("UIContactUs_Tip_OnClickSubmit") + "\n"
        + Separator + "\n"
        + fmt::format("Package:{}\nPlatform:{}\nVersion:{}\nNewUser:{}\n", App::packageName,
            Device::Platform(), App::Instance()->Version(), App::IsVersionNewUser() ? "True" : "False")
        + fmt::format("Date:{} UTC:{}\n", AppExtensions::DateText(GlobalVars::TimeNow()),
            AppExtensions::DateText(GlobalVars::TimeUtcNow()))
        + WhoText()
        + fmt::format("R:{} G:{} M:{} O:{} T:{}\n", user.availableRoomIndex, user.coins, user.diamond,
            App::OpenAppCount(), App::PlayMinutes())
        + Separator + "\n" + text("UIContactUs_End_OnClickSubmit") + "\n\n";
}
}

void UISupport::OnCreate()
{
    for (const char* topic : { "General", "Recharge", "Account" })
        AddClickEvent(fmt::format("Button{}", topic), [topic] { SendSupport(topic); });
    AddClickEvent("ButtonBack", [this] { OnBackKey(); });
    AddClickEvent("ButtonClose", CloseAll);
}

void UISupport::SendSupport(const std::string& supportType)
{
    const std::string subject = fmt::format(
        "[{}][{}][{}][{}]", supportType, Device::Platform(), App::Instance()->BuildVersionNum(), App::name);
    Device::OpenUrl(Device::MailLink(MergeProjectSetting::GetCurrent()->supportMail, subject, Body()));
    CloseAll();
}

void UISupport::CloseAll()
{
    CurrentUI().ClearWindowStack();
    CurrentUI().ClosePop();
}
