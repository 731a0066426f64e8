#include "common_ui/settings/UISaveProgress.h"

#include "cloud/MergeSyncAdapter.h"
#include "cloud/SocialLoginManager.h"
#include "engine/draw/LoadedPicture.h"
#include "engine/widgets/Graphic.h"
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
    CloudLoginManager::Instance()->OnDownloadHead.Add({ this, &UISaveProgress::ShowHead });
}

void UISaveProgress::OnDestroy()
{
    if (auto* login = CloudLoginManager::Instance())
        login->OnDownloadHead.Remove({ this, &UISaveProgress::ShowHead });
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

// His picture at the platform comes a moment after the sign-in, or never.
void UISaveProgress::ShowHead()
{
    const Ref<Image> picture = Find<Image>("HeadIcon");
    Sprite* sprite = LoadedPicture::On(picture->GetNode(), CloudLoginManager::Instance()->MyHeadImg());
    picture->SetSprite(sprite);
    Find<Node>("Head")->SetActive(sprite != nullptr);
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
    ShowHead();
    HudManager::RefreshSettings();
    MergeSyncAdapter::Instance()->SetNeedSyncToClient(true);
}

void UISaveProgress::OnLoginFail()
{
    Show(Failed);
    HudManager::RefreshSettings();
}
