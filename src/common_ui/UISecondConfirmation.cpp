#include "common_ui/UISecondConfirmation.h"

#include "engine/text/Text.h"
#include "engine/widgets/Graphic.h"
#include "framework/AppExtensions.h"
#include "framework/LocalizationManager.h"
#include "framework/SafeCall.h"
#include "ui/StateUI.h"

void UISecondConfirmation::OnCreate()
{
    image = Find<Image>("ItemImg");
    tipText = Find<Text>("TextFront");
    buttonText = Find<Text>("SellText");
    AddClickEvent("CancelBtn", [this] { OnBackKey(); });
    AddClickEvent("SellBtn", [this] { Confirm(); });
}

void UISecondConfirmation::PopConfirm(std::string_view imageName, Action action)
{
    PopConfirm(imageName, "UISecondConfirmation_Contains", "UI_Btn_Sell", std::move(action), false);
}

void UISecondConfirmation::PopConfirm(std::string_view imageName, std::string_view tipKey,
    std::string_view buttonKey, Action action, bool popSub)
{
    onConfirm = std::move(action);
    AppExtensions::SetSprite(image, imageName);
    if (popSub)
        CurrentUI().PopSub(*this);
    else
        CurrentUI().Pop(*this);
    tipText->SetValue(LocalizationManager::GetLocalizationStr(tipKey));
    buttonText->SetValue(LocalizationManager::GetLocalizationStr(buttonKey));
}

void UISecondConfirmation::Confirm()
{
    SafeCall::Call(onConfirm);
    OnBackKey();
}
