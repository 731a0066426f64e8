#pragma once

#include "framework/LocalizationManager.h"
#include "ui/UIPopUp.h"

#include <map>

// Offers the game's languages. The whole game changes at once.
class UIChangeLanguage final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;

    void AddButton(GameLanguage language);
    void RefreshLanguage();
    void Choose(GameLanguage language);
    void ChangeTo(GameLanguage language);

    std::map<GameLanguage, Ref<Node>> languageSelects; // the mark on each button
};
