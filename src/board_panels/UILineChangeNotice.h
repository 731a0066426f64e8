#pragma once

#include "ui/UIWindow.h"

// Tells players of an earlier version, once, that the item chains have changed, with some diamonds for it.
class UILineChangeNotice final : public UIWindow {
    void OnCreate() override;
    void OnPreShow() override;
    void OnBackKey() override;
};
