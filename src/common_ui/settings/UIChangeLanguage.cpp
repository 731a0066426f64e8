#include "common_ui/settings/UIChangeLanguage.h"

#include "common_ui/ImageLocalization.h"
#include "common_ui/UIGameTips.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/DB.h"
#include "framework/GameBundleManager.h"
#include "framework/LocalizationSettingData.h"
#include "framework/MessageCenter.h"
#include "framework/app/AppKeys.h"
#include "shell/LocalUser.h"
#include "shell/MessageName.h"

#include <fmt/format.h>

void UIChangeLanguage::OnCreate()
{
    GameBundleManager::LoadBundleSpriteAtlas("ui/ui_hudlanguages");
    for (const GameLanguage language : LocalizationSettingData::Instance->activeLanguages)
        AddButton(language);
    Find<Node>("ButtonLanguage")->SetActive(false);
}

void UIChangeLanguage::AddButton(GameLanguage language)
{
    Node* button = Find<Node>("ButtonLanguage")->CopyTo(Find<Node>("ButtonGroup"));
    AppExtensions::SetSprite(
        button->Get<Image>(), fmt::format("c_language_{}", ImageLocalization::EndingFor(language)));
    AddClickEvent(button->Get<Button>(), [this, language] { Choose(language); });
    languageSelects[language] = button->FindDeep("ImageSelect");
}

void UIChangeLanguage::OnPreShow()
{
    RefreshLanguage();
}

void UIChangeLanguage::RefreshLanguage()
{
    for (const auto& [language, mark] : languageSelects)
        mark->SetActive(language == LocalizationManager::CurLanguage());
}

// A language counts from when its texts are there: one that cannot be fetched must not meet the next start.
void UIChangeLanguage::Choose(GameLanguage language)
{
    if (language == LocalizationManager::CurLanguage())
        return;
    if (language == GameLanguage::English) // is always there
        return ChangeTo(language);
    const auto change
        = [self = shared_from_this(), this, language](const BundleRequest&) { ChangeTo(language); };
    GameBundleManager::LoadBundle(std::string(LocalizationManager::GetLanguageBundle(language)), true)
        .SetGroup("Language")
        .OnComplete(change)
        .Start();
}

void UIChangeLanguage::ChangeTo(GameLanguage language)
{
    LocalizationManager::SetCurLanguage(language);
    DB::SetInt(AppKeys::UserLanguage, static_cast<int>(language));
    LocalUser::Current().SaveUserData();
    LocalizationManager::Load();
    MessageCenter::SendMessage(MessageName::ON_LANGUAGE_CHANGE);
    if (const GameLanguage last = LocalizationManager::LastLanguage(); last != GameLanguage::English)
        GameBundleManager::UnLoad(std::string(LocalizationManager::GetLanguageBundle(last)));
    OnBackKey();
    UIGameTips::ShowLocalizationTips("Tip_LanguageChange");
}
