#include "common_ui/settings/UISaveProgress.h"

#include "cloud/MergeSyncAdapter.h"
#include "cloud/SocialLoginManager.h"
#include "home/HudManager.h"

namespace {
constexpr std::string_view Login = "PanelLogin", Loading = "PanelLoading", Success = "PanelSuccess",
                           Failed = "PanelFailed";
}

void UISaveProgress::OnCreate()
{
    Find<Node>("ButtonApple")->SetActive(false); // for other phones
    AddClickEvent("ButtonGoogle", [this] { OnClickGoogle(); });
    AddClickEvent("ButtonRetry", [this] { OnClickGoogle(); });
    AddClickEvent("ButtonContinue", [this] { OnBackKey(); });
}

void UISaveProgress::OnPreShow()
{
    Show(Login);
}

void UISaveProgress::Show(std::string_view shown) const
{
    for (const std::string_view panel : { Login, Loading, Success, Failed })
        Find<Node>(panel)->SetActive(panel == shown);
}

void UISaveProgress::OnClickGoogle()
{
    Show(Loading);
    const auto then = [this](void (UISaveProgress::*end)()) {
        return [this, self = shared_from_this(), end] { (this->*end)(); };
    };
    SocialLoginManager::Instance()->Login(
        then(&UISaveProgress::OnLoginSuccess), then(&UISaveProgress::OnLoginFail), SocialPlatform::Google);
}

void UISaveProgress::OnLoginSuccess()
{
    Show(Success);
    HudManager::RefreshSettings();
    MergeSyncAdapter::Instance()->SetNeedSyncToClient(true);
}

void UISaveProgress::OnLoginFail()
{
    Show(Failed);
    HudManager::RefreshSettings();
}
