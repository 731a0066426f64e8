#include "common_ui/settings/UIContactUs.h"

#include "cloud/CloudLoginManager.h"
#include "cloud/CloudStore.h"
#include "common_ui/UIGameTips.h"
#include "common_ui/settings/RewardCode.h"
#include "common_ui/settings/UISupport.h"
#include "engine/device/ClipboardHelper.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "sdk/ZazazEderidezIduvarive.h"
#include "shell/MergeProjectSetting.h"
#include "ui/StateUI.h"

#include <algorithm>
#include <fmt/format.h>

namespace {
constexpr float TipSeconds = 2;
constexpr std::size_t ShortestCode = 8;

void ShowTip(std::string_view key)
{
    UIGameTips::ShowLocalizationTips(key, TipSeconds);
}

// What a developer types on a player's phone. "" when the build was given no pieces for it.
std::string AccessCode()
{
    constexpr std::string_view Start = ACCESS_CODE_START, End = ACCESS_CODE_END;
    if (Start.empty() || End.empty())
        return "";
    return fmt::format("{}{}{}", Start, MergeProjectSetting::Code(), End);
}

void SwitchDevelopMode()
{
    if (App::Instance()->IsDevelopPackage())
        return UIGameTips::ShowTextTips("Debug包无需开启", TipSeconds); // it is always on there
    App::SetDevelopMode(!App::DevelopMode());
    UIGameTips::ShowTextTips(App::DevelopMode() ? "已开启" : "已关闭", TipSeconds); // "on", "off"
    if (App::DevelopMode())
        ZazazEderidezIduvarive::OnOpenDev();
}
}

void UIContactUs::OnCreate()
{
    AddClickEvent("BtEmail", [] { CurrentUI().PopSub<UISupport>(); });
    AddClickEvent("BtRewardCode", [this] { OnRewardCode(); });
    AddClickEvent("UserId", CopyAccount);
}

void UIContactUs::OnPreShow()
{
    const std::string& account = CloudLoginManager::Instance()->Account();
    Find<Text>("UserId")->SetValue("UID:" + account);
    Find<Node>("UserId")->SetActive(!account.empty());
    Find<InputField>("InputCode")->SetValue("");
}

void UIContactUs::CopyAccount()
{
    ClipboardHelper::Copy(CloudLoginManager::Instance()->Account());
    ShowTip("Copy_Success");
}

void UIContactUs::OnRewardCode()
{
    std::string code = Find<InputField>("InputCode")->Value();
    std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
    if (code.size() < ShortestCode || AppExtensions::IsNullOrWhiteSpace(code))
        ShowTip("UIContactUs_CodeError");
    else if (code == AccessCode())
        SwitchDevelopMode();
    else
        OpenRewardCode(code);
}

void UIContactUs::OpenRewardCode(const std::string& code)
{
    CloudStore::Instance()->OpenRewardCode(code, OnAnswer);
}

void UIContactUs::OnAnswer(RewardState state, const CloudReward* reward)
{
    switch (state) {
    case RewardState::GetRewardSuccess:
        return GiveCodeReward(*reward);
    case RewardState::CodeHasBeenUsed:
        return ShowTip("UIContactUs_CodeUsed");
    case RewardState::CodeNotExist:
        return ShowTip("UIContactUs_CodeError");
    case RewardState::VersionError:
        return ShowTip("UIContactUs_VersionError");
    case RewardState::SeverError:
    case RewardState::UnLogin:
        return ShowTip("UIContactUs_SeverError");
    }
}
