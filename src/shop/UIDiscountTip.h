#pragma once

#include "shell/GlobalVars.h"
#include "ui/UIPopUp.h"

// Tells the player that everything is cheaper for him just now.
class UIDiscountTip final : public UIPopUp {
    void OnCreate() override
    {
        AddClickEvent("PlayBtn", [this] { OnBackKey(); });
    }
    void OnPreShow() override { GlobalVars::popedDiscount = true; }
};
