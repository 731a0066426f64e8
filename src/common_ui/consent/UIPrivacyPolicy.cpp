#include "common_ui/consent/UIPrivacyPolicy.h"

#include "engine/device/Device.h"
#include "framework/DB.h"
#include "sdk/QuillvanePlugin.h"
#include "shell/local_user/UserKeys.h"

void UIPrivacyPolicy::SetPrivacyPolicy(bool isConsentNeeded, std::string service, std::string privacy)
{
    isGdpr = isConsentNeeded;
    urlService = std::move(service);
    urlPrivacy = std::move(privacy);
}

void UIPrivacyPolicy::OnCreate()
{
    AddClickEvent("ButtonClose", [this] { UIPopUp::OnBackKey(); });
    AddClickEvent("ButtonAccept", [this] { Accept(); });
    AddClickEvent("ButtonService", [this] { Device::OpenUrl(urlService); });
    AddClickEvent("ButtonPrivacy", [this] { Device::OpenUrl(urlPrivacy); });
}

void UIPrivacyPolicy::OnPreShow()
{
    Find<Node>("ButtonAccept")->SetActive(isGdpr);
}

void UIPrivacyPolicy::Accept()
{
    DB::SetInt(UserKeys::AdsGdpr, 1);
    QuillvanePlugin::Ads.SendAcceptGdpr();
    UIPopUp::OnBackKey();
}
