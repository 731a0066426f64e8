#pragma once

#include "ui/UIWindow.h"

// In place of a platform's own window: the player says who he is, or how the platform is to misbehave.
class UIPlatformSignIn final : public UIWindow {
public:
    // Before it is shown. The answer is the name of the button.
    void SetListener(Callback<const std::string&> listener) { onAnswer = std::move(listener); }

private:
    void OnCreate() override;

    Callback<const std::string&> onAnswer;
};
