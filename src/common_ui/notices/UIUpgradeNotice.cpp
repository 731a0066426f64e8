#include "common_ui/notices/UIUpgradeNotice.h"

#include "common_ui/MapPopManager.h"
#include "engine/device/Device.h"
#include "framework/App.h"
#include "framework/CloudFlag.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/MergeProjectSetting.h"
#include "ui/StateUI.h"

static constexpr const char* ShownToday = "PopedUpgradeNotice";

static bool IsDue()
{
    return App::Instance()->BuildVersionNum() < CloudFlag::GetInt("NewestVersion", 0)
        && App::IsPerDayLogicDue(ShownToday);
}

bool UIUpgradeNotice::ShowNotice()
{
    if (!IsDue())
        return false;
    MapPopManager::Add("PopUpgradeNotice")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(1000)
        .SetForAnySave()
        .SetCondition(IsDue)
        .SetPop([] { CurrentUI().Pop<UIUpgradeNotice>(); });
    MapPopManager::CheckPopWindow();
    return true;
}

void UIUpgradeNotice::OnPreShow()
{
    UIHeldNotice::OnPreShow();
    App::StartPerDayLogic(ShownToday);
    QuillvanePlugin::GA.LogEvent("PopUpgradeNotice");
}

void UIUpgradeNotice::OnBackKey()
{
    if (const std::string& store = MergeProjectSetting::GetCurrent()->rateUs_Url; !store.empty())
        Device::OpenUrl(store);
    UIPopUp::OnBackKey();
}
