/*
 * Looks for the usual close buttons and masks by name once OnCreate has run, binds those still
 * without a click handler to OnBackKey, and closes the pop-up there through the window manager.
 */
#include "ui/UIPopUp.h"

#include "engine/widgets/Button.h"
#include "ui/UIWindowManager.h"

void UIPopUp::AfterCreate()
{
    const std::string ownMask = Name() + "_Mask";
    for (const std::string_view name :
        { "ButtonClose", "CloseBtn", "BtnClose", "UnderBtn", "ButtonMask", "Mask", ownMask.c_str() }) {
        const auto button = UIWindow::Find<Button>(name, Transform());
        if (button && button->clicked.Count() == 0)
            AddClickEvent(button, [this] { OnBackKey(); });
    }
}

void UIPopUp::OnBackKey()
{
    auto& windows = *UIWindowManager::Instance();
    if (windows.CurrentPop() == this) // it may have opened another in its place
        windows.ClosePop();
}
