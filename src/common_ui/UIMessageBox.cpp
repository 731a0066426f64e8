#include "common_ui/UIMessageBox.h"

#include "engine/widgets/Button.h"
#include "framework/LocalizationManager.h"
#include "ui/StateUI.h"

UIMessageBox& UIMessageBox::Get()
{
    return CurrentUI().Get<UIMessageBox>();
}

void UIMessageBox::Tell(std::string_view titleKey, std::string_view tipKey)
{
    Get()
        .SetTitle(LocalizationManager::GetLocalizationStr(titleKey))
        .SetTips(LocalizationManager::GetLocalizationStr(tipKey))
        .SetCenterButton(nullptr)
        .ShowMessage();
}

void UIMessageBox::OnCreate()
{
    BindFace(*Transform());
    for (Choice* choice : Choices())
        AddClickEvent(choice->button->Get<Button>(), [this, choice] {
            SetOnHideOver(Take(*choice));
            CurrentUI().Hide(this);
        });
}

void UIMessageBox::ShowMessage()
{
    CurrentUI().Show(*this);
}

void UIMessageBox::OnBackKey()
{
    CurrentUI().Hide(this);
}
