#pragma once

#include "ui/UIWindow.h"

// The title screen: buttons on the first picture of the game. One of them is the way in.
class UILogin final : public UIWindow {
    void OnCreate() override;
    void OnPreShow() override;
    void OnShowOver() override;

    void AddLink(std::string_view buttonName, std::string (*address)());
    void StartGame();

    Ref<Button> loginBtn;
};
