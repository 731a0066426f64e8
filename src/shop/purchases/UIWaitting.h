#pragma once

#include "ui/UIWindow.h"

// Covers the game while the store is busy with a purchase.
class UIWaitting final : public UIWindow {
public:
    void ShowNormal();

private:
    void OnBackKey() override { } // the purchase takes it away
};
