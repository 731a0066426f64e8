#pragma once

#include "ui/UIPopUp.h"

// Sells diamonds and energy.
class UIEnergyGift final : public UIPopUp {
    void OnCreate() override;
    void OnPreShow() override;
    void OnUpdate() override;
};
