#include "home/hud/SettingBoard.h"

#include "cloud/SocialLoginManager.h"
#include "common_ui/UIGameTips.h"
#include "common_ui/develop/UIDevelop.h"
#include "common_ui/settings/UIChangeLanguage.h"
#include "common_ui/settings/UIContactUs.h"
#include "common_ui/settings/UISaveProgress.h"
#include "engine/device/Device.h"
#include "engine/text/Text.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/App.h"
#include "framework/AppExtensions.h"
#include "framework/GameAudioManager.h"
#include "framework/GameBundleManager.h"
#include "home/HudManager.h"
#include "sdk/QuillvanePlugin.h"
#include "sdk/QuillvanePluginSetting.h"
#include "ui/StateUI.h"

#include <fmt/format.h>

namespace {
struct Switch {
    std::string_view button, name, iconOn, iconOff;
    bool (*isOn)();
    void (*turn)(bool isOn);
};
constexpr Switch Switches[] {
    { "MusicBtn", "Music", "c_optionmusic", "c_optionmusic_close", GameAudioManager::IsMusicOpen,
        [](bool isOn) { isOn ? GameAudioManager::OpenMusic() : GameAudioManager::CloseMusic(); } },
    { "SoundBtn", "Sound", "c_optionsound", "c_optionsound_close", GameAudioManager::IsSoundOpen,
        [](bool isOn) { isOn ? GameAudioManager::OpenSound() : GameAudioManager::CloseSound(); } },
    { "VibrationBtn", "Vibration", "c_vibration", "c_vibration_grey", App::OpenVibration,
        App::SetOpenVibration },
};

void Turn(const Switch& what)
{
    const bool isOn = !what.isOn();
    what.turn(isOn);
    QuillvanePlugin::GA.LogEvent(fmt::format("{}:Action:{}", what.name, isOn ? "Open" : "Close"));
}
}

SettingBoard::SettingBoard(Node* newBoard)
    : HudBoard(newBoard)
{
    for (const Switch& what : Switches)
        Listen(what.button, [this, &what] {
            Turn(what);
            Refresh();
        });
    Listen("SupportBtn", [] { CurrentUI().Pop<UIContactUs>(); });
    Listen("LanguageBtn", [] { CurrentUI().Pop<UIChangeLanguage>(); });
    Listen("ButtonSaveProgress", OnClickSaveProgress);
    Listen("ButtonPrivacy", [] { Device::OpenUrl(QuillvanePluginSetting::GetPrivacyPolicyUrl()); });
    Listen("VersionText", OnClickVersion);
    board->FindDeep("VersionText")
        ->Get<Text>()
        ->SetValue(
            fmt::format("{}({})", App::Instance()->Version(), GameBundleManager::LocalBundleVersionNum()));
    Refresh();
}

void SettingBoard::Listen(std::string_view button, Action click) const
{
    HudManager::AddClickEvent(board->FindDeep(button)->Get<Button>(), std::move(click));
}

void SettingBoard::Refresh()
{
    for (const Switch& what : Switches) {
        const Ref<Node> row = board->FindDeep(what.button);
        const bool isOn = what.isOn();
        AppExtensions::SetSprite(row->FindDeep("Icon")->Get<Image>(), isOn ? what.iconOn : what.iconOff);
        row->FindDeep("On")->SetActive(isOn);
    }
    const bool isSaved = SocialLoginManager::Instance()->HasLogined();
    const float light = isSaved ? 0.5f : 1;
    board->FindDeep("ButtonSaveProgress")->FindDeep("Icon")->Get<Image>()->SetColor({ light, light, light });
    board->FindDeep("ButtonPrivacy")
        ->SetActive(!AppExtensions::IsNullOrWhiteSpace(QuillvanePluginSetting::GetPrivacyPolicyUrl()));
}

void SettingBoard::OnClickSaveProgress()
{
    if (SocialLoginManager::Instance()->HasLogined())
        UIGameTips::ShowLocalizationTips("UISetting_HasLogined");
    else
        CurrentUI().Pop<UISaveProgress>();
}

void SettingBoard::OnClickVersion()
{
    if (!App::DevelopMode())
        return;
    HudManager::PageTo(HudManager::MainPage);
    CurrentUI().Pop<UIDevelop>();
}
