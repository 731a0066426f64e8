#include "ui/UIPopUp.h"

#include "engine/widgets/Button.h"
#include "ui/UIWindowManager.h"

void UIPopUp::AfterCreate()
{
    const std::string ownMask = Name() + "_Mask";
    for (const std::string_view name :
        { "ButtonClose", "CloseBtn", "BtnClose", "UnderBtn", "ButtonMask", "Mask", ownMask.c_str() }) {
        auto* button = UIWindow::Find<Button>(name, Transform());
        if (button && button->clicked.Count() == 0)
            AddClickEvent(button, [this] { OnBackKey(); });
    }
}

void UIPopUp::OnBackKey()
{
    UIWindowManager::Instance()->ClosePop();
}
