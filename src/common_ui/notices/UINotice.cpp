#include "common_ui/notices/UINotice.h"

#include "cloud/mail/UIMail.h"
#include "common_ui/MapPopManager.h"
#include "engine/Engine.h"
#include "engine/core/JsonRecords.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"
#include "framework/AppExtensions.h"
#include "framework/CloudFlag.h"
#include "framework/DB.h"
#include "framework/LocalizationManager.h"
#include "framework/tools/EnumName.h"
#include "ui/StateUI.h"

void UINotice::ShowNotice()
{
    const std::string text
        = CloudFlag::GetString("CloudNotice_" + EnumName(LocalizationManager::CurLanguage()));
    UIMail::UIMailData notice;
    if (AppExtensions::IsNullOrWhiteSpace(text) || !ParseRecord(text, notice))
        return;
    const std::string shownKey = "Notice_" + notice.id;
    if ((notice.popOnce && DB::GetInt(shownKey) == 1) || !notice.IsAvailable())
        return;
    MapPopManager::Add("PopNotice")
        .SetPriority(MapPopManager::PopPriority::High)
        .SetOrder(1000)
        .SetForAnySave()
        .SetCondition([] { return true; })
        .SetPop([=] {
            if (!notice.rewards.mergeRewards.empty())
                return UIMail::ShowOnce(notice);
            CurrentUI().Get<UINotice>().SetData(notice);
            DB::SetInt(shownKey, 1);
            CurrentUI().Pop<UINotice>();
        });
    MapPopManager::CheckPopWindow();
}

void UINotice::SetData(const UINoticeData& notice)
{
    const auto textOr = [](const std::string& text, std::string_view key) {
        return AppExtensions::IsNullOrWhiteSpace(text) ? LocalizationManager::GetLocalizationStr(key) : text;
    };
    data = notice;
    Find<Text>("TextTitle")->SetValue(textOr(notice.title, "UINotice_Title"));
    Find<Text>("TextTips")->SetValue(notice.content);
    Find<Text>("Text")->SetValue(textOr(notice.buttonContent, "UI_TapToContinue"));
}

void UINotice::OnBackKey()
{
    if (!data.url.empty())
        Device::OpenUrl(data.url);
    if (data.closeApp)
        Application::Quit();
    UIPopUp::OnBackKey();
}
