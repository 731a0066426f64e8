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
#include "framework/AppExtensions.h"
#include "ui/StateUI.h"

#include <algorithm>

namespace {
constexpr float TipSeconds = 2;
constexpr std::size_t ShortestCode = 8;

void ShowTip(std::string_view key)
{
    UIGameTips::ShowLocalizationTips(key, TipSeconds);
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
