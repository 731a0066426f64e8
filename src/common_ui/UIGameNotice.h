#pragma once

#include "ui/UIWindow.h"

class Button;
class Text;

// News that the player should read: its button only works after a few seconds, which it counts down. Nothing
// opens it yet.
class UIGameNotice final : public UIWindow {
public:
    // The action decides whether the window closes.
    void SetData(std::string_view tips, Action onSure);

private:
    void OnCreate() override;
    void OnPreShow() override { duration = 0; }
    void OnUpdate() override;

    Ref<Text> textTips, buttonText;
    Ref<Button> buttonSure;
    Action sureAction;
    float duration = 0; // since it was shown or set
};
