#pragma once

#include "ui/UIWindow.h"

// Tells players of an earlier version, once, that the item chains have changed, with some diamonds for it.
class UILineChangeNotice final : public UIWindow {
    std::string GetUIName() const override { return "UILineChangeNotice"; }
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
};
