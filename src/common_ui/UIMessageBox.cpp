#include "common_ui/UIMessageBox.h"

#include "engine/widgets/Button.h"
#include "ui/StateUI.h"

UIMessageBox& UIMessageBox::Get()
{
    return CurrentUI().Get<UIMessageBox>();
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
