/*
 * Puts the localized waiting text into the window, then shows it on the current UI.
 */
#include "shop/purchases/UIWaitting.h"

#include "engine/text/Text.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

void UIWaitting::ShowNormal()
{
    Find<Text>("Msg")->SetValue(LocalizationManager::GetLocalizationStr("UIWaiting_Tip_0"));
    CurrentUI().Show(*this);
}
