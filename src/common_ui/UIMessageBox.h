#pragma once

#include "common_ui/MessageFace.h"
#include "ui/UIWindow.h"

// A question or a piece of news for the player. There is one box for all. A button closes the box, then its
// action runs.
class UIMessageBox final : public UIWindow, public MessageFace<UIMessageBox> {
public:
    static UIMessageBox& Get();
    void ShowMessage();

private:
    void OnCreate() override;
    void OnBackKey() override;
};
