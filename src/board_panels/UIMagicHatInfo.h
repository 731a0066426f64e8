#pragma once

#include "ui/UIWindow.h"

// Explains the magic hat. A tap anywhere closes it.
class UIMagicHatInfo final : public UIWindow {
    std::string GetUIName() const override { return "UIMagicHatInfo"; }
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
};
