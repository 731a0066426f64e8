#pragma once

#include "ui/UIWindow.h"

// Explains the question about advertising that some phones ask next. Nothing opens it yet.
class UIOpenIDFA final : public UIWindow {
public:
    static void ShowTips();
    static void HideTips();

private:
    void OnCreate() override;
    void OnPreShow() override;
};
