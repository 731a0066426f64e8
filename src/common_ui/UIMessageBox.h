#pragma once

#include "common_ui/MessageFace.h"
#include "ui/UIWindow.h"

// A question or a piece of news for the player. There is one box for all. A button closes the box, then its
// action runs.
class UIMessageBox final : public UIWindow, public MessageFace<UIMessageBox> {
public:
    static UIMessageBox& Get();
    static void Tell(std::string_view titleKey, std::string_view tipKey); // news with a button to go on
    void ShowMessage();

private:
    void OnCreate() override;
    void OnBackKey() override;
};
